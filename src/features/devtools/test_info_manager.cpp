/*
 * Keeps the latest and the previous attributes of battle units by id, and works out four rows of
 * numbers for the one unit recorded last: initial, now, before and change. SetTestInfo compares
 * with what SetLastInfo stored, so the earlier state has to be stored first; otherwise the
 * comparison is with the initial values. Buffs and log lines take their source and target from the
 * shared fromId and toId, which several methods set in passing. Recording and logging do nothing
 * while isUse is off. The script module at the end forwards to the one instance and turns row ids
 * into table rows.
 */
#include "devtools/test_info_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>

#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "data/skill/buff_table.h"
#include "data/skill/skill_table.h"
#include "devtools/creat_log_manager.h"
#include "engine/script/class.h"
#include "platform/log.h"

namespace Orvane {
namespace {

using Values = TestInfoManager::Values;
using GameBattleMsg::AttrDetail;

void Write(const std::string& line) {
    CreatLogManager::Instance().SetInfo(line);
}

// The order must match attInfo, with the progress last. number() is there because a braced list of
// floats refuses an int that isn't a constant.
Values GetArrayInfo(const TestInfoManager::BattleHeroAttr& attr, int timeline) {
    auto number = [](int value) { return static_cast<float>(value); };
    return {number(attr.hp()), number(attr.attack()), number(attr.defence()), number(attr.speed()), attr.crirate(),
            attr.cridamage(),  attr.exceptionrate(),  attr.exceptionresist(), number(timeline)};
}

// Each initial value is the base plus what equipment adds: 1000 and 200 give 1200. The order is
// that of GetArrayInfo, so that the rows can be subtracted place by place.
Values GetArrayInitInfo(const GameBattleMsg::HeroAttrInit& attr, int timeline) {
    Values values;
    for (const AttrDetail* part : {&attr.maxhp(), &attr.attack(), &attr.defence(), &attr.speed(), &attr.crirate(), &attr.cridamage(),
                                   &attr.exceptionrate(), &attr.exceptionresist()})
        values.push_back(part->baseval() + part->equipval());
    values.push_back(static_cast<float>(timeline));
    return values;
}

// Both rows must be equally long, because the loop runs over the first and indexes the second; the
// two builders above give nine values each. If either is empty, the change is empty too.
Values GetChangeArrayInfo(const Values& now, const Values& last) {
    if (now.empty() || last.empty()) return {};
    Values change = now;
    for (size_t i = 0; i < now.size(); ++i) change[i] -= last[i];
    return change;
}

}  // namespace

// The labels go by position: a new value needs its place here, in both builders and in the array's
// size in the header.
const char* const TestInfoManager::attInfo[] = {
    "生命值:", "攻击:", "防御:", "速度:", "暴击率:", "暴击伤害:", "异常命中:", "异常抗性:", "辣条 :"};

TestInfoManager& TestInfoManager::Instance() {
    static TestInfoManager manager;
    return manager;
}

// ------------------------------------------------------------------------------------------------ values

void TestInfoManager::SetTestInfo(int id, const BattleHeroInfo& attr, const BattleHeroInfo& attrInit, const BuffInfos& buffs,
                                  int beforceTimeLine) {
    if (!isUse) return;
    nowAttr[id] = attr.attr();
    // curId has to be set before InitBuffList, which files the buffs under it.
    curId = toId = id;
    // Forgets the buffs of all heroes, not just this one's, since only one unit is on record at a
    // time.
    buffDic.clear();
    nowArayInfo = GetArrayInfo(attr.attr(), attr.timeline());
    // A progress of 0 is a real value, so only a negative one falls back on the initial record's.
    initArayInfo = GetArrayInitInfo(attrInit.attrinit(), beforceTimeLine >= 0 ? beforceTimeLine : attrInit.timeline());
    InitBuffList(buffs);
    // The stored attributes hold no progress, so the current one is used for both rows and its
    // change comes out as 0. Without a stored state the initial row stands in, progress included.
    lastArrayInfo = lastAttr.contains(id) ? GetArrayInfo(lastAttr[id], attr.timeline()) : initArayInfo;
    changeArrayInfo = GetChangeArrayInfo(nowArayInfo, lastArrayInfo);
    // Health is limited only after the change has been taken, so that the change keeps the full
    // difference. With a maximum of 1200, 1300 now and 1100 before, the change is 200 and the
    // health shown is 1200.
    nowArayInfo[0] = std::max(0.f, std::min(nowArayInfo[0], initArayInfo[0]));
}

void TestInfoManager::SetLastInfo(int id, const BattleHeroAttr& attr) {
    if (!isUse) return;
    // Starts from an empty record, so fields that aren't copied below hold their defaults and
    // nothing stays from an earlier call.
    BattleHeroAttr& last = lastAttr[id] = {};
    last.set_hp(attr.hp());
    last.set_attack(attr.attack());
    last.set_defence(attr.defence());
    last.set_speed(attr.speed());
    last.set_crirate(attr.crirate());
    last.set_cridamage(attr.cridamage());
    last.set_exceptionrate(attr.exceptionrate());
    last.set_exceptionresist(attr.exceptionresist());
}

// Gives a copy, with default values for a unit that has no stored state.
TestInfoManager::BattleHeroAttr TestInfoManager::GetLastInfo(int id) const {
    auto last = lastAttr.find(id);
    return last == lastAttr.end() ? BattleHeroAttr() : last->second;
}

const TestInfoManager::BattleHeroAttr* TestInfoManager::GetNowTestInfo(int id) const {
    auto now = nowAttr.find(id);
    // The pointer leads into the map: the next SetTestInfo for the same id changes what it shows.
    if (now != nowAttr.end()) return &now->second;
    LogSystem::Error("此id不存在对应英雄信息");
    return nullptr;
}

// ------------------------------------------------------------------------------------------------ names

void TestInfoManager::SetHeroMainTable(int id, const HeroMainTableData* row) {
    // Only the pointer is kept, so the row must outlive this record. A null row is accepted and
    // makes HeroName fall back on the number.
    if (isUse) allHeroTableData[id] = row;
}

const HeroMainTableData* TestInfoManager::GetTabelData(int id) const {
    auto known = allHeroTableData.find(id);
    return known == allHeroTableData.end() ? nullptr : known->second;
}

std::string TestInfoManager::HeroName(int id) const {
    const HeroMainTableData* row = GetTabelData(id);
    return row ? GetDes(row->name) : std::to_string(id);
}

std::string TestInfoManager::GetDes(int id) {
    // The hero table is asked first: a hero's id gives the hero's name, and any other number is
    // taken as the id of a text.
    const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(id);
    return LocalizedDataTool::GetString(row ? row->name : id);
}

// ------------------------------------------------------------------------------------------------ buffs

void TestInfoManager::InitBuffList(const BuffInfos& buffs) {
    for (const auto& buff : buffs) {
        const BuffTableData* row = Tables::Get<BuffDataSet>().buffList.Find(buff.id());
        if (!row) continue;
        // Must come before SetBuffInfo, which names the buff's source from fromId. If heroOfUnit
        // isn't set or finds nobody, fromId stays as it was.
        if (int source = heroOfUnit ? heroOfUnit(buff.sourceguid()) : 0) fromId = source;
        SetBuffInfo(curId, *row, true);
    }
}

// The same buff may be on a hero several times, one entry for each addition, and a removal takes
// away one entry. Entries are compared by address, so info has to be the table's own row and not a
// copy.
void TestInfoManager::SetBuffInfo(int hero, const BuffTableData& info, bool isAdd) {
    if (!isUse) return;
    GetBuffSource(info.id, isAdd);
    if (isAdd) {
        buffDic[hero].push_back(&info);
    } else if (auto had = buffDic.find(hero); had != buffDic.end()) {
        auto last = std::ranges::find(had->second, &info);
        if (last != had->second.end()) had->second.erase(last);
    }
}

// Sources are kept by buff id and not by hero, so a later addition replaces the name given
// earlier. A source that isn't in the hero table is written as its number.
void TestInfoManager::GetBuffSource(int buff, bool stays) {
    bool known = Tables::Get<HeroDataSet>().heroMainlist.Find(fromId);
    std::string source = known ? GetDes(fromId) : std::to_string(fromId);
    buffSourceDic[buff] = stays || !buffSourceDic.contains(buff) ? source : "null";
}

std::string TestInfoManager::BuffSource(int buff) const {
    auto source = buffSourceDic.find(buff);
    return source == buffSourceDic.end() ? "" : source->second;
}

const std::vector<const BuffTableData*>& TestInfoManager::GetBuff(int id) const {
    // Gives the reference something lasting to point to when the hero has no buffs. A reference to
    // a real list ends with the next SetTestInfo, which clears the map.
    static const std::vector<const BuffTableData*> none;
    auto worn = buffDic.find(id);
    return worn == buffDic.end() ? none : worn->second;
}

// ------------------------------------------------------------------------------------------------ the log

void TestInfoManager::SetId(int from, int to, int skill, int buff) {
    if (!isUse) return;
    fromId = from;
    toId = to;
    skillId = skill;
    buffId = buff;
}

void TestInfoManager::SetState(TestHeroType state) {
    // Writes only when the state changes, so repeated reports of one state leave a single line.
    if (!isUse || heroType == state) return;
    heroType = state;
    // Indexed by the enum's value, so the names must keep the order of TestHeroType.
    constexpr const char* names[] = {"Normal", "Attack", "Attacked", "Hit", "Damage", "Relive", "Refresh", "Buff"};
    Write(fmt::format("****英雄信息****{}状态", names[static_cast<size_t>(state)]));
}

void TestInfoManager::LogAttack(int from) {
    if (!isUse) return;
    fromId = from;
    Write(fmt::format("-------{}({})发起攻击-------", HeroName(from), from));
}

void TestInfoManager::LogTargets(int num) {
    if (!isUse || num > 0) return;
    std::string line(19, '`');
    // Only a blow at a group raises the counter, which runs on for the life of the instance: the
    // first call with 0 logs 1, the next 2.
    Write(line + (num < 0 ? "单挑" : fmt::format("群殴 {} 次", ++number)) + line);
}

void TestInfoManager::CreatPartition(int from, int skill) {
    if (!isUse) return;
    fromId = from;
    skillId = skill;
    const SkillTableData* row = Tables::Get<SkillDataSet>().skillList.Find(skill);
    std::string attacker = HeroName(from);
    // The target isn't a parameter: it is toId, which SetId or SetTestInfo must have set before. A
    // skill without a row appears as its number.
    Write(fmt::format("{0:=<39}{1}回合{0:=<63}\n【{2}】{1}({3}) 使用技能{4} 攻击 {5}({6})", "", attacker, CreatLogManager::LocalTime(),
                      from, row ? GetDes(row->skillName) : std::to_string(skill), HeroName(toId), toId));
}

void TestInfoManager::LogDamage(const std::string& damage, const BattleHeroAttr& attr) const {
    // The unit named is toId, while the health comes from attr, so both must mean the same unit.
    // Health below 1 adds the mark for dead.
    if (isUse) Write(fmt::format("{}({})的生命值：( {} ){}{}", HeroName(toId), toId, damage, attr.hp(), attr.hp() < 1 ? "<已死亡>" : ""));
}

void TestInfoManager::LogBuff(int hero, const BuffTableData& buff, bool isAdd) const {
    if (!isUse) return;
    Write(fmt::format("{}\n\t\t\t名字：{}  效果：{}  描述：{}  作用于英雄：{}({})",
                      isAdd ? "--------添加buff--------" : "--------移除buff--------", GetDes(buff.buffName), GetDes(buff.buffMark),
                      GetDes(buff.buffDes), HeroName(hero), hero));
}

namespace {

TestInfoManager& Checks() {
    return TestInfoManager::Instance();
}
// A null message or one of another type gives an empty record instead of a failure. That record is
// static, so the reference stays valid after the return.
const TestInfoManager::BattleHeroAttr& AttrOf(const MessagePtr& message) {
    static const TestInfoManager::BattleHeroAttr none;
    auto* attr = dynamic_cast<const TestInfoManager::BattleHeroAttr*>(message.get());
    return attr ? *attr : none;
}
const BuffTableData* BuffRow(int id) {
    return Tables::Get<BuffDataSet>().buffList.Find(id);
}

// A script names rows by their ids.
const auto module = ScriptModule("TestInfoManager")
                        .Function(
                            "SetId", +[](int from, int to, int skill, int buff) { Checks().SetId(from, to, skill, buff); })
                        .Function(
                            "SetState", +[](int state) { Checks().SetState(static_cast<TestHeroType>(std::clamp(state, 0, 7))); })
                        .Function(
                            "SetLastInfo", +[](int id, MessagePtr attr) { Checks().SetLastInfo(id, AttrOf(attr)); })
                        .Function(
                            "GetLastInfo", +[](int id) { return Checks().GetLastInfo(id); })
                        .Function(
                            "GetNowTestInfo",
                            +[](int id) {
                                const auto* now = Checks().GetNowTestInfo(id);
                                // The script gets its own copy, which later records can't change.
                                return now ? MessagePtr(std::make_shared<TestInfoManager::BattleHeroAttr>(*now)) : nullptr;
                            })
                        .Function(
                            "SetHeroMainTable",
                            +[](int id, int hero) { Checks().SetHeroMainTable(id, Tables::Get<HeroDataSet>().heroMainlist.Find(hero)); })
                        .Function(
                            "SetBuffInfo",
                            +[](int hero, int buff, bool isAdd) {
                                // The method takes a reference, so an id without a row ends here.
                                if (const BuffTableData* row = BuffRow(buff)) Checks().SetBuffInfo(hero, *row, isAdd);
                            })
                        .Function(
                            "LogAttack", +[](int from) { Checks().LogAttack(from); })
                        .Function(
                            "LogTargets", +[](int num) { Checks().LogTargets(num); })
                        .Function(
                            "LogDamage", +[](std::string damage, MessagePtr attr) { Checks().LogDamage(damage, AttrOf(attr)); })
                        .Function(
                            "LogBuff",
                            +[](int hero, int buff, bool isAdd) {
                                if (const BuffTableData* row = BuffRow(buff)) Checks().LogBuff(hero, *row, isAdd);
                            })
                        .Function(
                            "CreatPartition", +[](int from, int skill) { Checks().CreatPartition(from, skill); });

}  // namespace
}  // namespace Orvane
