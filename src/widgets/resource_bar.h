#pragma once

#include <functional>

#include "toolkit/button.h"
#include "toolkit/list.h"

namespace Orvane {

/// One of the player's resources, with a button that leads to more of it.
class ResAddComponent final : public Label {
public:
    void Init(int itemId, int64_t limit = 0);
    /// Costs nothing while the player has as much as before.
    void UpdateValue();
    int ItemId() const { return itemId; }

    /// Opens whatever sells the item; the shop sets it.
    static inline std::function<void(int item)> Buy;

private:
    void ShowStaminaTimes();

    int itemId = 0;
    int64_t limit = 0, shown = -1, shownLimit = -1;
};

/// The strip above many screens. It keeps itself current.
class ResourceBar final : public Component {
public:
    void OnConstruct() override;
    void Add(int itemId, int64_t limit = 0);
    void Remove(int itemId);
    void Clear();
    void ClearExceptStamina();
    void Refresh();
    void OnUpdate() override { Refresh(); }
};

/// A price or a cost: red when the player owns less.
class ResourcesComponent final : public Label {
public:
    void Init(int itemId, int64_t showNum, bool needComp = false);
    bool Enough() const { return enough; }
    static Ref<ResourcesComponent> Create();
    using Label::SetColor;
    /// For the next comparison.
    void SetColor(Color enoughColor, Color notEnoughColor) {
        colors[0] = notEnoughColor;
        colors[1] = enoughColor;
    }

private:
    Color colors[2] = {{255, 90, 80, 255}, {}};
    bool enough = true;
};

}  // namespace Orvane
