#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "protocol/battle_unit.pb.h"

namespace Orvane {

struct BuffTableData;
struct HeroMainTableData;

/// What happened last to a unit.
enum class TestHeroType { Normal, Attack, Attacked, Hit, Damage, Relive, Refresh, Buff };

/// Records the values and buffs of a battle's units, so that developers can check the numbers, and writes a log of what the
/// units do. Hot-fix scripts feed it where a check needs more than the unit that was asked for.
class TestInfoManager {
public:
    using BattleHeroInfo = GameBattleMsg::BattleHeroInfo;
    using BattleHeroAttr = GameBattleMsg::BattleHeroAttr;
    /// In the order of `attInfo`; empty for unknown.
    using Values = std::vector<float>;
    using BuffInfos = google::protobuf::RepeatedPtrField<GameBattleMsg::HeroBuffInfo>;
    static const char* const attInfo[9];

    static TestInfoManager& Instance();
    /// The hero-table id of a unit of the running battle; 0 for none.
    static inline std::function<int(int unitGuid)> heroOfUnit;

    bool isUse = false;  ///< records nothing while off
    bool isShowMainWin = false, isChildWin = false;
    int fromId = 0, toId = 0, skillId = 0, buffId = 0, curId = 0;
    const BuffTableData* nowBuff = nullptr;
    Values initArayInfo, nowArayInfo, lastArrayInfo, changeArrayInfo;

    /// Who is recorded replaces the one before. A progress below 0 means that of the record.
    void SetTestInfo(int id, const BattleHeroInfo& attr, const BattleHeroInfo& attrInit, const BuffInfos& buffs, int beforceTimeLine);
    /// As it was before the last blow.
    void SetLastInfo(int id, const BattleHeroAttr& attr);
    BattleHeroAttr GetLastInfo(int id) const;
    /// None, with an error, for somebody who hasn't been recorded.
    const BattleHeroAttr* GetNowTestInfo(int id) const;

    void SetHeroMainTable(int id, const HeroMainTableData* row);
    const HeroMainTableData* GetTabelData(int id) const;
    /// As lines of the log name him.
    std::string HeroName(int id) const;
    /// A hero's name or a text, or the number itself.
    static std::string GetDes(int id);

    const std::vector<const BuffTableData*>& GetBuff(int id) const;
    void SetBuffInfo(int hero, const BuffTableData& info, bool isAdd);
    /// Who has put it on; empty for an unknown one.
    std::string BuffSource(int buff) const;

    void SetId(int from, int to, int skill, int buff);
    void SetState(TestHeroType state);
    void LogAttack(int from);
    /// 0 is one more blow at a group, less a blow at one, more nothing.
    void LogTargets(int num);
    void CreatPartition(int from, int skill);
    void LogDamage(const std::string& damage, const BattleHeroAttr& attr) const;
    void LogBuff(int hero, const BuffTableData& buff, bool isAdd) const;

private:
    void InitBuffList(const BuffInfos& buffs);
    void GetBuffSource(int buff, bool stays);

    std::unordered_map<int, BattleHeroAttr> nowAttr, lastAttr;
    std::unordered_map<int, const HeroMainTableData*> allHeroTableData;
    std::unordered_map<int, std::vector<const BuffTableData*>> buffDic;
    std::unordered_map<int, std::string> buffSourceDic;
    TestHeroType heroType = TestHeroType::Normal;
    int number = 0;  ///< blows at groups
};

}  // namespace Orvane
