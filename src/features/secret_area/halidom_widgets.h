#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "data/secret_area/server_secret_data.h"
#include "toolkit/button.h"
#include "toolkit/long_press.h"

namespace Orvane {

class EnforceWindow;
class ISkill;
class List;

/// A halidom on the screen: somebody's, or one that is only offered. Curses belong to nobody.
struct ShownHalidom {
    ServerHalidomData halidom;
    bool owned = true;

    static ShownHalidom Offered(const SecretareaHalidomAndCurseTableData& row) { return {{.rawData = &row}, false}; }
    std::string Name() const;         ///< "Shell horn +3"
    std::string Description() const;  ///< with what it gives at its level
    bool IsFull() const;
    /// The points on the way to its next level, and how many that takes; none where that isn't known.
    int NextLevel() const;
};

/// A halidom's picture with its level.
class HalidomItem final : public Button {
public:
    void Init(const ShownHalidom& halidom, bool equipped = false);
    void Clear();
    const std::optional<ShownHalidom>& Halidom() const { return shown; }
    bool Equipped() const { return GetController("state")->Index() == 1; }
    void SetEquipped(bool equipped) { GetController("state")->SetIndex(equipped ? 1 : 0); }

private:
    std::optional<ShownHalidom> shown;
};

/// A place for a halidom; a finger that stays on it asks what it does.
class HalidomColumn final : public Button {
public:
    void OnConstruct() override;
    void Init(const ShownHalidom& halidom);
    void Clear();
    const std::optional<ShownHalidom>& Halidom() const { return Item()->Halidom(); }
    /// Another player carries the same.
    bool Same() const { return Get("repeat")->Visible(); }
    void SetSame(bool same) { Get("repeat")->SetVisible(same); }
    void Dispose() override;

private:
    Ref<HalidomItem> Item() const { return Get<HalidomItem>("halidomItem"); }
    void OnPress();
    void OnPressEnd();

    std::unique_ptr<LongPress> press;
    WeakRef<EnforceWindow> tip;
};

/// What somebody carries, a column for each slot.
class HalidomList final : public Component {
public:
    /// The player's own.
    void Init();
    /// From the server, also somebody else's. Ids that no row has leave their place empty.
    void Init(const HalidomRecords& box);
    /// Marks what the other one carries, too.
    void Compare(const HalidomList& other);

private:
    void Show(const std::vector<std::optional<ServerHalidomData>>& halidoms);
    std::vector<Ref<HalidomColumn>> Columns() const;
};

/// A halidom or a curse of the way, or a skill that it has given.
class HalidomAndSkill final : public Component {
public:
    void Init(const GameMessage::HalidomData& record);
    void Init(const ISkill& skill);
};

/// How far it is to a halidom's next level, a cell for each point.
void ShowHalidomExp(Component& pane, const ShownHalidom& halidom, bool alsoAtFirst);

/// All about a halidom.
class HalidomInfo final : public Component {
public:
    void Init(const ShownHalidom& halidom);
};

/// A halidom that a shop offers for the money of the way.
class HalidomShopItem final : public Button {
public:
    void Init(const SecretareaHalidomAndCurseTableData& halidom, bool owned);
    void SetOwned(bool owned) { GetController("state")->SetIndex(owned ? 1 : 0); }
};

}  // namespace Orvane
