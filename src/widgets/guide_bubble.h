#pragma once

#include "data/story/guide_args.h"
#include "widgets/guide_overlay.h"

namespace Orvane {

/// Somebody says a word about the thing that it points at.
class GuideBubble : public GuideOverlay {
public:
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnPlaced(const Rect& lit) override;
    /// The thing itself, for these arguments.
    virtual Find FindThing(const GuideBubbleWindowArgs& args) const;
    virtual void OnTouch();

    GuideTarget target;

private:
    std::function<void()> touched;
    int tipType = 0;
};

/// Over the game's windows. A tap on the lit place or on the words goes on; the thing itself isn't tapped.
class GuideBubbleWindow final : public GuideBubble {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GuideBubbleWindow; }
};

}  // namespace Orvane
