#pragma once

#include <map>
#include <memory>
#include <span>
#include <vector>

#include "platform/ref.h"

namespace Orvane {

class ServerEquipData;
struct GodbeastTableData;
struct HeroMainTableData;
struct HeroPropertyTableData;

namespace GameMessage {
class GodBeastInfo;
class HeroAttr;
class HeroInfo;
class LeaderInfo;
}  // namespace GameMessage

enum class HeroTypeEnum { Leader = 1, Normal = 2, GodBeast = 3, Enemy = 4, Summoned = 5 };

/// A unit that somebody owns: a hero, a leader or a god beast. It answers from the record that the server sent last, and
/// stays the same object while its owner has it.
class HeroBase : public RefCounted {
public:
    const HeroMainTableData* heroMain = nullptr;  ///< none when the table lacks the unit
    /// The skill that the player chose for automatic play, and its place from 0; -1 for no choice.
    int AutoSkillId = 0, AutoSkillIdIndex = -1;

    virtual HeroTypeEnum GetType() const = 0;
    virtual int GetConfigId() const = 0;
    virtual int64_t GetGUID() const = 0;
    virtual int GetLevel() const = 0;
    virtual int GetStar() const { return 1; }
    virtual int64_t GetExp() const { return 0; }
    virtual void SetExpAndLv(int, int64_t) {}
    virtual int GetFashionId() const = 0;
    virtual void SetFashionId(int fashionID) = 0;
    virtual const GameMessage::HeroAttr& Attr() const = 0;
    virtual GameMessage::HeroAttr& Attr() = 0;

    /// Hit points that are left between the fights of an expedition or of the secret area: 0 for all, below 0 for none.
    int64_t GetAnabasisInstanceHeroBlood() const;
    void SetAnabasisInstanceHeroBlood(int blood);
    int GetSecretAreaHeroBlood() const;
    void SetSecretAreaHeroBlood(int blood);
    /// Out exploring in the secret area.
    virtual bool GetSecretAreaHeroIsExplore() const { return false; }

    /// The skills it has, in the order of their slots.
    virtual std::vector<int> GetSkillIdList() const = 0;
    virtual int GetSkillIdByIndex(int) const { return 0; }

protected:
    static const HeroMainTableData* Row(int id);
    /// The id of a skill group's level; 0 without a group or a level.
    static int SkillId(int group, int level) { return group >= 1 && level >= 1 ? group * 100 + level : 0; }
};

class NormalHero final : public HeroBase {
public:
    /// `Whose::Own` wears what the bag holds, `Whose::Other` what its record brings.
    enum class Whose { Own, Other };
    explicit NormalHero(const GameMessage::HeroInfo& info, Whose whose = Whose::Own);
    ~NormalHero() override;

    const GameMessage::HeroInfo& Info() const { return *info; }
    void SetInfo(const GameMessage::HeroInfo& newInfo);
    /// What it can do without equipment; none when the table lacks its star and level.
    const HeroPropertyTableData* Property() const;
    int GetBaseAttr(int attribute) const;

    HeroTypeEnum GetType() const override { return HeroTypeEnum::Normal; }
    int GetConfigId() const override;
    int64_t GetGUID() const override;
    int GetLevel() const override;
    int GetStar() const override;
    int64_t GetExp() const override;
    void SetExpAndLv(int lv, int64_t exp) override;
    int GetFashionId() const override;
    void SetFashionId(int fashionID) override;
    const GameMessage::HeroAttr& Attr() const override;
    GameMessage::HeroAttr& Attr() override;
    bool GetSecretAreaHeroIsExplore() const override;
    std::vector<int> GetSkillIdList() const override;
    int GetSkillIdByIndex(int index) const override;
    /// 0 for a skill that it hasn't learnt yet.
    int SkillLevel(int slot) const;

    bool IsAwake() const;
    int AwakeTimes() const;  ///< stages of its awakening that are done
    bool IsLocked() const;
    /// Lent to friends.
    bool IsAssistHero() const;

    /// All that it wears.
    std::vector<Ref<ServerEquipData>> Equips() const;
    Ref<ServerEquipData> GetEquip(int type, int part) const;
    Ref<ServerEquipData> GetArmor(int part) const;
    Ref<ServerEquipData> GetAccessory(int part) const;
    bool HasEquip() const;
    bool ContainRareEquip() const;
    /// Worn armour of a suit.
    int GetSuitPartCount(int suitId) const;
    /// How many times each suit is complete.
    std::map<int, int> GetAllSuitEffect() const;

    /// For sorting, by star, level, quality and guid: negative when a comes first.
    static int OrderAsc(const NormalHero& a, const NormalHero& b);
    static int OrderDes(const NormalHero& a, const NormalHero& b) { return OrderAsc(b, a); }

private:
    std::unique_ptr<GameMessage::HeroInfo> info;
    Whose whose;
};

class GodBeast final : public HeroBase {
public:
    explicit GodBeast(const GameMessage::GodBeastInfo& info);
    ~GodBeast() override;

    const GameMessage::GodBeastInfo& Info() const { return *info; }
    void SetInfo(const GameMessage::GodBeastInfo& newInfo);
    const GodbeastTableData* godBeastMain = nullptr;

    HeroTypeEnum GetType() const override { return HeroTypeEnum::GodBeast; }
    int GetConfigId() const override;
    int64_t GetGUID() const override;
    int GetLevel() const override;
    int GetFashionId() const override;
    void SetFashionId(int fashionID) override;
    const GameMessage::HeroAttr& Attr() const override;
    GameMessage::HeroAttr& Attr() override;
    std::vector<int> GetSkillIdList() const override;

private:
    std::unique_ptr<GameMessage::GodBeastInfo> info;
};

class LeaderHero final : public HeroBase {
public:
    explicit LeaderHero(const GameMessage::LeaderInfo& info);
    ~LeaderHero() override;

    const GameMessage::LeaderInfo& Info() const { return *info; }
    /// Skills that the new record adds are remembered until somebody has shown them.
    void SetInfo(const GameMessage::LeaderInfo& newInfo);
    /// Learnt lately, and not announced yet.
    std::vector<int> changSkillList;
    bool IsMain() const;

    HeroTypeEnum GetType() const override { return HeroTypeEnum::Leader; }
    int GetConfigId() const override;
    int64_t GetGUID() const override;
    int GetLevel() const override;
    int64_t GetExp() const override;
    void SetExpAndLv(int lv, int64_t exp) override;
    int GetFashionId() const override;
    void SetFashionId(int fashionID) override;
    const GameMessage::HeroAttr& Attr() const override;
    GameMessage::HeroAttr& Attr() override;
    /// The skills equipped for battle, 0 for an empty slot.
    std::vector<int> GetSkillIdList() const override;
    int GetSkillIdByIndex(int index) const override;

private:
    std::unique_ptr<GameMessage::LeaderInfo> info;
};

}  // namespace Orvane
