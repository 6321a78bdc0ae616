/*
 * Builds sequences out of JSON text. Clip kinds stand in one shared table by name: FromText looks
 * up each clip's kind there, lets that kind's maker build the clip from its JSON fields, and then
 * sets start and duration itself. Load only fetches the text and hands it on.
 */
#include "platform/sequence.h"

#include <algorithm>

#include "platform/content.h"
#include "platform/field_reader.h"

namespace Orvane {

// The table lives inside the function, so it exists at the first call, even from another static
// object's initialization.
std::map<std::string, Clip::Kind, std::less<>>& Clip::Kinds() {
    static std::map<std::string, Kind, std::less<>> kinds;
    return kinds;
}

std::unique_ptr<Clip> Clip::Make(std::string_view kind, FieldReader& reader) {
    auto found = Kinds().find(kind);
    return found == Kinds().end() ? nullptr : found->second.make(reader);
}

Ref<Sequence> Sequence::FromText(std::string name, std::string_view text) {
    using Json = nlohmann::json;
    Ref<Sequence> sequence = new Sequence();
    sequence->name = std::move(name);
    try {
        // With these flags damaged text throws, and comments in the JSON are allowed.
        Json values = Json::parse(text, nullptr, true, true);
        sequence->length = values.value("length", 0.0);
        // A missing key throws with at, which gives up the whole sequence; value falls back to its
        // default.
        for (const Json& trackValues : values.at("tracks")) {
            Track& track = sequence->tracks.emplace_back();
            track.name = trackValues.value("name", "");
            for (const Json& clipValues : trackValues.at("clips")) {
                const auto& kind = clipValues.at("kind").get_ref<const std::string&>();
                FieldReader reader(clipValues, sequence->name);
                auto clip = Clip::Make(kind, reader);
                if (!clip) {
                    LogSystem::Error("{0}: there is no clip kind {1}", sequence->name, kind);
                    continue;
                }
                clip->start = std::max(0.0, clipValues.value("start", 0.0));
                clip->duration = std::max(0.0, clipValues.value("duration", 0.0));
                track.clips.push_back(std::move(clip));
            }
        }
    } catch (const Json::exception& failure) {
        LogSystem::Error("the sequence {0} is damaged: {1}", sequence->name, failure.what());
        return nullptr;
    }
    return sequence;
}

Ref<Sequence> Sequence::Load(const std::string& path) {
    auto text = ContentSource::Current().Read(path + ".json");
    return text ? FromText(path, *text) : nullptr;
}

double Sequence::Length() const {
    // A given length wins, even over clips that end later.
    if (length > 0) return length;
    double end = 0;
    for (const Track& track : tracks)
        for (const auto& clip : track.clips) end = std::max(end, clip->End());
    return end;
}

// The first track of that name. The pointer holds until the vector of tracks changes.
Sequence::Track* Sequence::Find(std::string_view track) {
    auto found = std::ranges::find(tracks, track, &Track::name);
    return found == tracks.end() ? nullptr : &*found;
}

}  // namespace Orvane
