/*
 * Plays the animations of a shared figure description and draws the outcome. Begin picks an
 * animation and keeps the old pose; OnUpdate moves the time on, and Apply reads the curves into
 * part poses, blends them with the kept pose and has Place chain them into the joint transforms
 * that Draw and JointPosition use. The end of a pass only sets a flag, and the next OnUpdate acts
 * on it before anything else.
 */
#include "platform/figure.h"

#include <algorithm>
#include <cmath>

#include "platform/clock.h"
#include "platform/log.h"
#include "platform/scene.h"

namespace Orvane {

void Figure::OnCreated() {
    if (data.empty()) return;
    Ref<FigureData> found = FigureData::Load(data);
    if (!found) LogSystem::Error("there is no figure {0}", data);
    SetData(found);
    if (!animation.empty()) Play(animation, loop);
}

void Figure::SetData(Ref<FigureData> newData) {
    figure = std::move(newData);
    // Until this call current still points into the data that was just let go, so nothing may read
    // it in between.
    StopPlaying();
    SetupPose();
}

void Figure::Play(const std::string& name, bool repeat) {
    queue.clear();
    Begin(name, repeat);
}

void Figure::Begin(const std::string& name, bool repeat) {
    playing = name;
    repeats = repeat;
    time = sinceBegin = 0;
    before = pose;
    current = figure ? figure->Find(name) : nullptr;
    // An unknown name counts as a pass that is already over, so the next frame still calls the
    // handlers and goes on with the queue.
    passed = !current;
    if (!current) LogSystem::Warn("{0} has no animation {1}", figure ? figure->name : Owner().name, name);
}

void Figure::Queue(const std::string& name, bool repeat) {
    if (!current && !passed) return Play(name, repeat);
    queue.push_back({name, repeat});
}

void Figure::StopPlaying() {
    playing.clear();
    queue.clear();
    current = nullptr;
    passed = false;
}

void Figure::OnPassed(Handler handler) {
    if (std::ranges::find(handlers, handler) == handlers.end()) handlers.push_back(std::move(handler));
}

void Figure::RemoveOnPassed(const Handler& handler) {
    std::erase(handlers, handler);
}

void Figure::OnUpdate() {
    // Cleared beforehand, because a Begin inside FinishPass sets it again when the name is
    // unknown.
    if (std::exchange(passed, false)) FinishPass();
    float seconds = Clock::Delta() * timeScale;
    if (!current || (seconds == 0 && sinceBegin > 0)) return;
    if (repeats && current->length <= 0 && sinceBegin > figure->mix) return;  // it stands still
    time += seconds;
    sinceBegin += seconds;
    // The end of a pass is seen for one frame before anything follows it.
    passed = time >= current->length && !(repeats && current->length <= 0);
    Apply(*current, repeats ? time : std::min(time, current->length));
    Scene::Redraw();
}

// Moves on first and calls the handlers last, so a Play from a handler wins over the queue. A
// handler that an earlier one removed is skipped, and one added meanwhile waits for the next pass.
void Figure::FinishPass() {
    if (!queue.empty()) {
        // A copy, since Begin takes the name by reference and the erase would pull it away.
        Next next = queue.front();
        queue.erase(queue.begin());
        Begin(next.name, next.repeats);
    } else if (current && repeats) {
        // Keeps the overshoot, so that loops don't drift: 1.05 in a length of 1 goes on from 0.05.
        // The length is above 0 here, as OnUpdate reports no pass for a repeating animation
        // without one.
        time = std::fmod(time, current->length);
    } else {
        current = nullptr;
    }
    // Handlers may start something else, and leave.
    for (const Handler& handler : std::vector(handlers))
        if (std::ranges::find(handlers, handler) != handlers.end()) handler(*this);
}

void Figure::SetupPose() {
    pose.assign(figure ? figure->parts.size() : 0, {});
    before = pose;
    Place();
}

void Figure::Pose(std::string_view name, float at) {
    const auto* found = figure ? figure->Find(name) : nullptr;
    if (!found) return;
    before = pose;
    sinceBegin = figure->mix;
    Apply(*found, at);
    Scene::Redraw();
}

void Figure::Apply(const FigureData::Animation& from, float at) {
    if (from.length > 0 && at > from.length) at = std::fmod(at, from.length);
    // What no track moves goes back to rest, not to where the last animation left it.
    std::ranges::fill(pose, PartPose{});
    for (const auto& track : from.tracks) {
        PartPose& part = pose[static_cast<size_t>(track.part)];
        float value = track.curve.At(at);
        switch (track.change) {
            case FigureData::Change::Turn: part.turn = value; break;
            case FigureData::Change::MoveX: part.move.x = value; break;
            case FigureData::Change::MoveY: part.move.y = value; break;
            case FigureData::Change::ScaleX: part.scale.x = value; break;
            case FigureData::Change::ScaleY: part.scale.y = value; break;
            case FigureData::Change::Alpha: part.alpha = value; break;
        }
    }
    // With a mix of 0.12 and 0.03 seconds gone the share is 0.25, so a scale on its way from 1 to
    // 2 stands at 1.25.
    if (float share = figure->mix > 0 ? sinceBegin / figure->mix : 1; share < 1)
        for (size_t i = 0; i < pose.size(); ++i) {
            const PartPose& old = before[i];
            pose[i] = {Lerp(old.turn, pose[i].turn, share), Lerp(old.move, pose[i].move, share), Lerp(old.scale, pose[i].scale, share),
                       Lerp(old.alpha, pose[i].alpha, share)};
        }
    Place();
}

void Figure::Place() {
    places.resize(pose.size());
    for (size_t i = 0; i < pose.size(); ++i) {
        const auto& part = figure->parts[i];
        Affine own = Affine::Rotate(pose[i].turn);
        // Scales along the part's own axes before the turn. The offset of the joint stays out of
        // it and is scaled by the parents alone.
        own = {own.a * pose[i].scale.x, own.b * pose[i].scale.x,    own.c * pose[i].scale.y,
               own.d * pose[i].scale.y, part.at.x + pose[i].move.x, part.at.y + pose[i].move.y};
        places[i] = part.parent < 0 ? own : places[static_cast<size_t>(part.parent)] * own;
    }
}

void Figure::SetAlpha(float value) {
    alpha = value;
    Scene::Redraw();
}

void Figure::SetFill(Color color, float phase) {
    fill = color;
    fillPhase = phase;
    Scene::Redraw();
}

void Figure::SetFlip(bool x, bool y) {
    flipX = x;
    flipY = y;
    Scene::Redraw();
}

std::optional<Vec2> Figure::JointPosition(std::string_view part) const {
    int index = figure ? figure->FindPart(part) : -1;
    if (index < 0) return std::nullopt;
    const Affine& place = places[static_cast<size_t>(index)];
    // Places count y downward, the object's space upward: a joint at -40 with a figure scale of
    // 0.5 comes out at 20, or at -20 with flipY.
    return Vec2{place.tx * (flipX ? -1.f : 1.f), place.ty * (flipY ? 1.f : -1.f)} * figure->scale;
}

void Figure::Draw(Canvas& canvas, const DrawPlace& place) {
    if (!figure) return;
    Affine upright = place.transform * Affine::Scale(flipX ? -figure->scale : figure->scale, flipY ? figure->scale : -figure->scale);
    for (int index : figure->drawOrder) {
        auto i = static_cast<size_t>(index);
        float shown = pose[i].alpha * alpha * place.alpha;
        if (shown <= 0) continue;
        const auto& [texture, inked] = figure->PictureOf(i);
        const Vec2& pivot = figure->parts[i].pivot;
        Rect target{inked.x - pivot.x, inked.y - pivot.y, inked.width, inked.height};
        if (fillPhase < 1) canvas.Image(texture, inked, target, upright * places[i], tint.WithAlpha(shown), place.gray);
        if (fillPhase > 0)
            canvas.Image(texture, inked, target, upright * places[i], fill.WithAlpha(shown * fillPhase), false, Blend::Shape);
    }
}

}  // namespace Orvane
