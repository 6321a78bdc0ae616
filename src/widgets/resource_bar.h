#pragma once

#include <functional>

#include "engine/event_system.h"
#include "toolkit/button.h"
#include "toolkit/list.h"

namespace Orvane {

/// One of the player's resources, with a button that leads to more of it.
class ResAddComponent final : public Label {
public:
    void Init(int itemId, int64_t limit = 0);
    void UpdateValue();
    int ItemId() const { return itemId; }

    /// Opens whatever sells the item; the shop sets it.
    static inline std::function<void(int item)> GotoBuyEntrance;

private:
    int itemId = 0;
    int64_t limit = 0;
};

/// The strip above many screens. It keeps itself current.
class ResourceBar final : public Component {
public:
    void OnConstruct() override;
    void Add(int itemId, int64_t limit = 0);
    void Remove(int itemId);
    void Clear();
    void Refresh();

private:
    EventScope events;
};

/// A price or a cost: red when the player owns less.
class ResourcesComponent final : public Label {
public:
    void Init(int itemId, int64_t showNum, bool needComp = false);
    bool Enough() const { return enough; }

private:
    bool enough = true;
};

}  // namespace Orvane
