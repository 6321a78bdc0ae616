#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "platform/fields.h"

namespace Orvane {

class Director;
class FieldReader;
class SceneObject;

/// One thing that a sequence does at its time. The sequence holds it with its settings; each play copies it and lets
/// the copy act. Reactions come in this order: OnBuild inside the director's Play; OnSequenceStart; OnStart, OnFrame
/// (before anything is drawn) and OnStop as often as the time passes it; OnSequenceStop.
class Clip {
public:
    virtual ~Clip() = default;
    virtual std::unique_ptr<Clip> Copy() const = 0;

    /// Takes what it needs from the object that plays the sequence.
    virtual void OnBuild(SceneObject&) {}
    virtual void OnSequenceStart() {}
    virtual void OnStart() {}
    virtual void OnFrame() {}
    virtual void OnStop() {}
    virtual void OnSequenceStop() {}

    double start = 0, duration = 0;  ///< seconds
    double End() const { return start + duration; }
    bool Covers(double time) const { return start <= time && time < End(); }

    /// Makes a kind known by the name that sequences call it by.
    template <class T>
    static void Register(std::string kind);
    /// None for an unknown kind.
    static std::unique_ptr<Clip> Make(std::string_view kind, FieldReader& reader);

protected:
    /// The director that plays it. It may be steered at will: what follows then from the old time is dropped.
    Director& GetDirector() const { return *director; }
    /// Seconds since its start, exact whatever the frame rate.
    double Time() const;

private:
    friend class Director;
    struct Kind {
        std::unique_ptr<Clip> (*make)(FieldReader&);
    };
    static std::map<std::string, Kind, std::less<>>& Kinds();

    Director* director = nullptr;
    bool active = false;
};

/// Base of all kinds: class PlaySound final : public ClipKind<PlaySound>.
template <class T>
class ClipKind : public Clip {
public:
    std::unique_ptr<Clip> Copy() const override { return std::make_unique<T>(static_cast<const T&>(*this)); }
};

}  // namespace Orvane
