#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "platform/behaviour.h"
#include "platform/curve.h"

namespace Orvane {

/// Moves the objects below its own through named states, and calls operations on its object at set times. It begins
/// anew whenever its object comes back.
class AnimationPlayer final : public Behaviour {
public:
    struct Track {
        enum class Change { MoveX, MoveY, Turn, ScaleX, ScaleY, Alpha } change;
        std::string object;  ///< by path, "" is its own
        Curve curve;
    };
    struct Event {
        float time;
        std::string operation, text;
    };
    struct State {
        float length = 0;
        bool loop = false;
        std::string next;  ///< what follows; none stays as it is
        std::vector<Track> tracks;
        std::vector<Event> events;
        friend void from_json(const nlohmann::json& values, State& state);
    };

    void OnEnabled() override;
    void OnUpdate() override;

    /// From its beginning. An unknown name is logged.
    void Play(const std::string& state);
    const std::string& Playing() const { return playing; }

    std::string state;  ///< what it begins with
    std::map<std::string, State> states;
    FIELDS(state, states)

private:
    void Apply();
    bool Pass(float to);

    std::string playing;
    const State* current = nullptr;
    float time = 0;
    float told = -1;     ///< events up to here have been called
    unsigned plays = 0;  ///< counts what was started
};

}  // namespace Orvane
