#pragma once

#include <array>
#include <functional>

#include "toolkit/object.h"

namespace Orvane {

/// An open book that fills the screen: each picture lies over both pages. One page turns like paper, after a finger or by
/// itself; its back is a half of the picture that it leads to.
class Book final : public Object {
public:
    enum Page { PrePage, CurPage, NextPage };
    static constexpr float flipSeconds = 0.6f;

    Book();

    void SetPicture(Page page, Ref<Texture> picture);
    /// Lies still again, without pictures.
    void Close();

    /// Takes the right page by its lower corner (or the left one), which from now on follows the finger.
    void Lift(bool next, Vec2 finger);
    void Follow(Vec2 finger);
    /// The page falls to the side that it is nearer to.
    void Release();
    /// Turns the page by itself.
    void Flip(bool next);

    std::function<void()> flipped, cancelled;

    void OnUpdate() override;

protected:
    void DrawSelf(Canvas& canvas, const DrawState& state) override;

private:
    enum class State { Flat, Held, Falling };
    void MoveCorner(Vec2 to);
    void Fall(bool over, float seconds, float height);

    std::array<Ref<Texture>, 3> pictures;
    State state = State::Flat;
    bool next = true;
    // As for the right page; the left one is its mirror image.
    Vec2 corner, wanted;
};

}  // namespace Orvane
