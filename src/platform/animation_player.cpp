/*
 * Plays named states read from JSON: curves that move, scale, turn or fade objects, and events
 * that call operations on the owner. Play picks a state; OnUpdate then advances the time, lets
 * Pass call the events that are due and lets Apply set the curves' values. A state that ends
 * starts over, goes on to its next one or stops. Since an event may itself call Play, Pass reports
 * that and the update breaks off.
 */
#include "platform/animation_player.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/clock.h"
#include "platform/drawable.h"
#include "platform/log.h"
#include "platform/scene_object.h"

namespace Orvane {

using Change = AnimationPlayer::Track::Change;

void from_json(const nlohmann::json& values, AnimationPlayer::State& state) {
    state.length = values.value("length", 0.f);
    state.loop = values.value("loop", false);
    state.next = values.value("next", "");
    auto add = [&](const std::string& object, Change change, const nlohmann::json& keys, size_t column) {
        state.tracks.push_back({change, object, Curve::Read(keys, column)});
        // The length grows to fit the curves: 1 second in the data and a curve of 1.5 give 1.5.
        state.length = std::max(state.length, state.tracks.back().curve.Length());
    };
    // Kept in a local, since items() only refers to the object it walks.
    const auto moves = values.value("moves", nlohmann::json::object());
    for (const auto& [object, changes] : moves.items())
        for (const auto& [change, keys] : changes.items()) {
            if (change == "turn") add(object, Change::Turn, keys, 1);
            if (change == "alpha") add(object, Change::Alpha, keys, 1);
            if (change == "move") add(object, Change::MoveX, keys, 1), add(object, Change::MoveY, keys, 2);
            if (change == "scale") add(object, Change::ScaleX, keys, 1), add(object, Change::ScaleY, keys, 2);
        }
    const auto events = values.value("events", nlohmann::json::array());
    for (const auto& event : events) {
        state.events.push_back({event.at(0), event.at(1), event.size() > 2 ? event.at(2).get<std::string>() : ""});
        state.length = std::max(state.length, state.events.back().time);
    }
    // Pass calls events in list order; those of the same time keep the order of the data.
    std::ranges::stable_sort(state.events, {}, &AnimationPlayer::Event::time);
}

void AnimationPlayer::OnEnabled() {
    if (!state.empty()) Play(state);
}

void AnimationPlayer::Play(const std::string& name) {
    auto found = states.find(name);
    if (found == states.end()) {
        LogSystem::Warn("{0} has no animation {1}", Owner().name, name);
        return;
    }
    playing = name;
    current = &found->second;
    time = 0;
    // Below zero, so that Pass also calls events at time 0.
    told = -1;
    ++plays;
    Apply();
}

void AnimationPlayer::OnUpdate() {
    if (!current) return;
    time += Clock::Delta();
    if (!Pass(std::min(time, current->length))) return;
    if (time >= current->length) {
        if (current->loop && current->length > 0) {
            // With a length of 2 and a time of 2.2, the events up to 2 are already called; time
            // becomes 0.2 and Pass begins again from the start. The test for a length above 0
            // keeps fmod from a zero divisor.
            time = std::fmod(time, current->length);
            told = -1;
            if (!Pass(time)) return;
        } else if (!current->next.empty()) {
            return Play(std::string(current->next));
        }
    }
    Apply();
    if (time >= current->length && !current->loop) current = nullptr;
}

/// Calls what has become due. False when a call started another state, or switched this off.
bool AnimationPlayer::Pass(float to) {
    const State* mine = current;
    unsigned before = plays;
    // Moved on before the calls, since a call to Play sets told to -1 and that must stay.
    float from = std::exchange(told, to);
    for (const Event& event : mine->events) {
        if (event.time <= from || event.time > to) continue;
        if (!Owner().Call(event.operation, event.text)) LogSystem::Warn("{0} knows no {1}", Owner().name, event.operation);
        // The count also shows a restart of the same state, which comparing current wouldn't.
        if (plays != before || !Running()) return false;
    }
    return true;
}

void AnimationPlayer::Apply() {
    for (const Track& track : current->tracks) {
        SceneObject* object = track.object.empty() ? &Owner() : Owner().Find(track.object);
        if (!object) continue;
        float value = track.curve.At(time);
        // Read anew for each track, so that MoveX and MoveY of one object keep each other's value.
        Vec3 position = object->Position(), scale = object->Scale(), turn = object->Rotation();
        switch (track.change) {
            case Change::MoveX: object->SetPosition({value, position.y, position.z}); break;
            case Change::MoveY: object->SetPosition({position.x, value, position.z}); break;
            case Change::ScaleX: object->SetScale({value, scale.y, scale.z}); break;
            case Change::ScaleY: object->SetScale({scale.x, value, scale.z}); break;
            case Change::Turn: object->SetRotation({turn.x, turn.y, value}); break;
            case Change::Alpha:
                if (auto* shown = object->Get<Drawable>()) {
                    Color tint = shown->Tint();
                    // Adding a half rounds to the nearest: 0.5 gives 128.
                    tint.a = static_cast<uint8_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f);
                    shown->SetTint(tint);
                }
                break;
        }
    }
}

}  // namespace Orvane
