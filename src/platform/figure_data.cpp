/*
 * Builds a figure's parts and animations from JSON and finds them by name. FromText hands the text
 * to a Reader, which follows "like" to the description it builds on, reads the parts and sets the
 * animations aside until the parts are known, as tracks hold part indices instead of names.
 * Whatever the Reader throws ends in FromText, which logs it and gives null. Pictures are left out
 * of this: PictureOf fetches each one when it is first asked for.
 */
#include "platform/figure_data.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/content.h"
#include "platform/content_texture.h"
#include "platform/log.h"

namespace Orvane {

using Json = nlohmann::json;

namespace {

/// Turning a picture costs time for each of its pixels, clear ones too.
Rect Inked(const Texture& texture) {
    // The bounds start inside out, so a picture without ink leaves left at or beyond right and
    // gives an empty rectangle. Right and bottom lie one past the last pixel: ink in columns 3 to
    // 7 gives 3 and 8, a width of 5.
    int left = texture.Width(), top = texture.Height(), right = 0, bottom = 0;
    for (int y = 0; y < texture.Height(); ++y)
        for (int x = 0; x < texture.Width(); ++x)
            if (texture.Pixels()[y * texture.Width() + x]) {
                left = std::min(left, x), right = std::max(right, x + 1);
                top = std::min(top, y), bottom = std::max(bottom, y + 1);
            }
    if (left >= right) return {};
    return {static_cast<float>(left), static_cast<float>(top), static_cast<float>(right - left), static_cast<float>(bottom - top)};
}

}  // namespace

struct FigureData::Reader {
    FigureData& data;

    static Json Parse(const std::string& path) {
        auto text = ContentSource::Current().Read(path + ".json");
        if (!text) throw std::runtime_error("there is no " + path);
        return Json::parse(*text);
    }

    void ReadParts(const std::string& folder) {
        Json values = Parse(folder + "/parts");
        const Json& root = values.at("root");
        data.parts.push_back({root.at("name"), "", -1, {root.at("at").at(0), root.at("at").at(1)}, {}});
        std::vector<int> orders{0};
        // Any order in the file; parents come first here.
        std::vector<Json> waiting = values.at("parts");
        // Each round takes the parts whose parent is already placed. If a hand stands before its
        // arm in the file, the first round may take only the arm and a later one the hand. A round
        // that takes nothing means a missing parent or a circle, and would otherwise repeat
        // forever.
        while (!waiting.empty()) {
            size_t before = waiting.size();
            std::erase_if(waiting, [&](const Json& part) {
                int parent = data.FindPart(part.at("parent").get_ref<const std::string&>());
                if (parent < 0) return false;
                std::string picture = part.at("picture");  // beside it, or the whole path of one that several figures share
                data.parts.push_back({part.at("name"),
                                      picture.find('/') == std::string::npos ? folder + "/" + picture : picture,
                                      parent,
                                      {part.at("at").at(0), part.at("at").at(1)},
                                      {part.at("pivot").at(0), part.at("pivot").at(1)}});
                orders.push_back(part.at("order"));
                return true;
            });
            if (waiting.size() == before) throw std::runtime_error("a part hangs on nothing");
        }
        data.drawOrder.resize(data.parts.size());
        for (size_t i = 0; i < data.parts.size(); ++i) data.drawOrder[i] = static_cast<int>(i);
        // Stable, so parts of equal order keep their place in parts, a parent below its child.
        // Orders of 0, 5 and -1 give the sequence 2, 0, 1.
        std::ranges::stable_sort(data.drawOrder, {}, [&](int part) { return orders[static_cast<size_t>(part)]; });
    }

    static void AddTrack(Animation& animation, int part, Change change, const Json& keys, size_t column) {
        animation.tracks.push_back({part, change, Curve::Read(keys, column)});
        animation.length = std::max(animation.length, animation.tracks.back().curve.Length());
    }

    void ReadAnimations(const Json& values) {
        for (const auto& [name, moves] : values.items()) {
            if (moves.is_string()) continue;
            // The written length is a minimum, which AddTrack raises to the longest curve: 0.5
            // with a curve of 0.8 becomes 0.8, while 1 stays 1 and holds the last pose. The
            // "length" entry itself is passed over below, being no object.
            Animation animation{name, moves.value("length", 0.f), {}};
            for (const auto& [partName, tracks] : moves.items()) {
                int part = data.FindPart(partName);
                if (!tracks.is_object() || part < 0) continue;  // not every figure has a cape
                for (const auto& [change, keys] : tracks.items()) {
                    if (change == "turn") AddTrack(animation, part, Change::Turn, keys, 1);
                    if (change == "alpha") AddTrack(animation, part, Change::Alpha, keys, 1);
                    if (change == "move" || change == "scale") {
                        bool move = change == "move";
                        AddTrack(animation, part, move ? Change::MoveX : Change::ScaleX, keys, 1);
                        AddTrack(animation, part, move ? Change::MoveY : Change::ScaleY, keys, 2);
                    }
                }
            }
            Put(std::move(animation));
        }
        // Strings are second names for other animations. They come in a second round, so that they
        // may name any animation written out in the first.
        for (const auto& [name, other] : values.items()) {
            if (!other.is_string()) continue;
            const Animation* same = data.Find(other.get_ref<const std::string&>());
            if (!same) throw std::runtime_error("there is no animation " + other.get<std::string>());
            // Copied before Put, which erases and appends in the same vector and would leave the
            // pointer dangling.
            Animation copy = *same;
            copy.name = name;
            Put(std::move(copy));
        }
    }
    // The last one of a name wins, which lets a figure replace single animations of the one it is
    // like.
    void Put(Animation animation) {
        std::erase_if(data.animations, [&](const Animation& other) { return other.name == animation.name; });
        data.animations.push_back(std::move(animation));
    }

    void Read(const Json& values) {
        // The base comes first, so that the values below overwrite it; a scale or mix that isn't
        // given keeps what the base has set. Its animations also enter the waiting list earlier
        // and are read against the finished parts.
        if (auto like = values.find("like"); like != values.end()) Read(Parse(*like));
        if (auto parts = values.find("parts"); parts != values.end()) ReadParts(*parts);
        data.scale = values.value("scale", data.scale);
        data.mix = values.value("mix", data.mix);
        if (auto own = values.find("animations"); own != values.end()) waiting.push_back(*own);
    }
    std::vector<Json> waiting;  ///< animations, until the parts are known
};

Ref<FigureData> FigureData::FromText(std::string name, std::string_view text) {
    Ref<FigureData> data = new FigureData(std::move(name));
    try {
        Reader reader{*data, {}};
        reader.Read(Json::parse(text));
        for (const Json& animations : reader.waiting) reader.ReadAnimations(animations);
    } catch (const std::exception& failure) {
        LogSystem::Error("the figure {0} is damaged: {1}", data->name, failure.what());
        return nullptr;
    }
    // PictureOf indexes this by part without a check, so it needs one entry for each part.
    data->pictures.resize(data->parts.size());
    return data;
}

Ref<FigureData> FigureData::Load(const std::string& path) {
    auto text = ContentSource::Current().Read(path + ".json");
    return text ? FromText(path, *text) : nullptr;
}

// The pointer reaches into the animations vector. It holds as long as the data lives and that
// vector isn't changed, and Figure keeps it while it plays.
const FigureData::Animation* FigureData::Find(std::string_view animation) const {
    auto found = std::ranges::find(animations, animation, &Animation::name);
    return found == animations.end() ? nullptr : &*found;
}

int FigureData::FindPart(std::string_view part) const {
    auto found = std::ranges::find(parts, part, &Part::name);
    return found == parts.end() ? -1 : static_cast<int>(found - parts.begin());
}

// Keeps the texture and its inked area after the first success, so the pixels are searched only
// once. A part without a picture gives an empty entry, and a texture that didn't come is asked for
// again by the next call.
const FigureData::Picture& FigureData::PictureOf(size_t part) const {
    Picture& picture = pictures[part];
    if (picture.texture || parts[part].picture.empty()) return picture;
    picture.texture = ContentTexture(parts[part].picture);
    if (picture.texture) picture.inked = Inked(*picture.texture);
    return picture;
}

}  // namespace Orvane
