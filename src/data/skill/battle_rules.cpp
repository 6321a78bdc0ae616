/*
 * Copies the rows of the skill, buff, talent and weather tables into protobuf messages.
 * `FillBattleRules` walks the tables and hands most rows to the `Fill` overload for their type;
 * skills and talents share `FillEffects` for their common columns. Operation texts go through
 * `ParseEffectLogic`, which splits them into names and parameters. Records are appended and
 * nothing here empties the lists of the whole message, so it should start out empty.
 */
#include "data/skill/battle_rules.h"

#include <algorithm>
#include <cctype>
#include <string>

#include "data/skill/buff_table.h"
#include "data/skill/skill_table.h"
#include "data/skill/talent_table.h"
#include "data/skill/weather_table.h"
#include "protocol/battle_rules.pb.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

// Gives one piece more than there are separators, empty ones included: "a;" gives "a" and "", and
// an empty text gives one empty piece. So callers may read the first piece without a check. The
// pieces are views into `text` and must not outlive it.
std::vector<std::string_view> Split(std::string_view text, char at) {
    std::vector<std::string_view> pieces;
    for (size_t end; (end = text.find(at)) != text.npos; text.remove_prefix(end + 1)) pieces.push_back(text.substr(0, end));
    pieces.push_back(text);
    return pieces;
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blank = " \t\r\n";
    size_t first = text.find_first_not_of(blank);
    // Blank text has no first character to count from, so it is answered before the subtraction.
    // For " heal" the first is 1 and the last 4, which makes a length of 4.
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blank) - first + 1);
}

std::string ToLower(std::string_view text) {
    std::string lower(text);
    // `std::tolower` is undefined for negative values, which a plain char above 127 can have;
    // hence the unsigned parameter.
    std::ranges::transform(lower, lower.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return lower;
}

void Add(google::protobuf::RepeatedPtrField<std::string>* to, const std::vector<std::string>& texts) {
    to->Add(texts.begin(), texts.end());
}

// Adds one list for each text, even an empty one, so that a list's index still tells which column
// it came from.
void AddOperations(SkillInfo::EffectGroup& group, std::initializer_list<std::string_view> texts) {
    for (std::string_view text : texts) ParseEffectLogic(text, *group.add_effectopslist());
}

/// Skills and talents describe what they do in the same columns.
template <class Row, class Info>
void FillEffects(const Row& row, Info& info) {
    info.set_skilllogic(row.AtkLogic);
    // All six are added, empty or not: the parameter at index 2 is the one of `AtkLogicParams_3`,
    // whatever the others hold.
    for (auto* parameter : {&row.AtkLogicParams_1, &row.AtkLogicParams_2, &row.AtkLogicParams_3, &row.AtkLogicParams_4,
                            &row.AtkLogicParams_5, &row.AtkLogicParams_6})
        info.add_logicparams(*parameter);

    // Makes one target group: whom it selects, and what is done to them. Talents use the group
    // type of `SkillInfo` too, so one lambda serves both messages. All three groups are added even
    // when their columns are blank, which keeps their numbering.
    auto add = [&](int army, int select, const std::vector<std::string>& parameters, std::initializer_list<std::string_view> operations) {
        SkillInfo::EffectGroup& group = *info.add_effectgroups();
        group.set_selectarmy(army);
        group.set_targetselect(select);
        Add(group.mutable_targetparams(), parameters);
        AddOperations(group, operations);
    };
    add(row.selectArmy_1, row.selectLogic_1, row.selectParams_1, {row.effectOps_1_1, row.effectOps_1_2, row.effectOps_1_3});
    add(row.selectArmy_2, row.selectLogic_2, row.selectParams_2, {row.effectOps_2_1, row.effectOps_2_2, row.effectOps_2_3});
    add(row.selectArmy_3, row.selectLogic_3, row.selectParams_3, {row.effectOps_3_1, row.effectOps_3_2, row.effectOps_3_3});
}

void Fill(const SkillTableData& row, SkillInfo& info) {
    info.set_id(row.id);
    info.set_skilltype(row.skillType);
    // This is the text id in digits, not the words: 1203 becomes "1203".
    info.set_skillname(std::to_string(row.skillName));
    info.set_cooldown(row.coolDown);
    info.set_initcooldown(row.initialCooldown);
    info.set_hpstate(row.hpState);
    info.set_gainsp(row.gainSp);
    info.set_chooselogic(row.chooseLogic);
    info.set_skilltime(row.skillTime);
    info.set_extratime(row.extraTime);
    info.set_animtime(row.animTime);
    info.set_skillcondition(row.skillcondition);
    Add(info.mutable_skillconditionparams(), row.skillcondition_param);
    info.set_aiskillcondition(row.aiskillcondition);
    Add(info.mutable_aiskillconditionparams(), row.aiskillcondition_param);
    info.set_aiskilltarget(row.aiskilltarget);
    Add(info.mutable_aiskilltargetparams(), row.aiskilltarget_param);
    info.set_aiskilltarget_2(row.aiskilltarget_2);
    Add(info.mutable_aiskilltargetparams_2(), row.aiskilltarget_param_2);
    info.set_aiskillfocus(row.focus);
    FillEffects(row, info);
    // Three pairs are added whatever they hold, so an unused one arrives as a record with the
    // row's values, 0 by default.
    for (auto [boom, skill] : {std::pair(row.boomID_1, row.boomSkillID_1), std::pair(row.boomID_2, row.boomSkillID_2),
                               std::pair(row.boomID_3, row.boomSkillID_3)}) {
        SkillInfo::BoomInfo& follow = *info.add_boominfos();
        follow.set_boomid(boom);
        follow.set_boomskillid(skill);
    }
}

void Fill(const BuffTableData& row, BuffInfo& info) {
    info.set_id(row.id);
    info.set_buffname(std::to_string(row.buffName));
    info.set_elementtype(row.elementType);
    info.set_bufflevel(row.buffLevel);
    info.set_lifetime(row.lifeTime);
    info.set_currounddeclife(row.curRoundDecLife);
    info.set_endless(row.endless);
    info.set_addondead(row.addOnDead);
    info.set_candispel(row.canDispel);
    info.set_removedead(row.removeDead);
    info.set_removeonstageend(row.removePveBattle);
    info.set_layermax(row.layerMax);
    info.set_maxevolution(row.maxEvolution);
    info.set_addtype(row.addtype);
    info.set_buffmark(row.buffMark);
    info.set_tags(row.tags);
    // `mutable_` creates each list, so all seven are present in the message even when their column
    // is empty.
    ParseEffectLogic(row.addOps, *info.mutable_addops());
    ParseEffectLogic(row.removeOps, *info.mutable_removeops());
    ParseEffectLogic(row.tickOps_Start, *info.mutable_tickops_start());
    ParseEffectLogic(row.tickOps_End, *info.mutable_tickops_end());
    ParseEffectLogic(row.levelUpOps, *info.mutable_levelupops());
    ParseEffectLogic(row.levelDownOps, *info.mutable_leveldownops());
    ParseEffectLogic(row.fuseOps, *info.mutable_fuseops());
    info.set_display(row.display);
    info.set_fusion(row.Fusion);
    info.set_musthit(row.musthit);
    info.set_dispelnotops(row.dispelnotops);
}

void Fill(const PassiveSkillTableData& row, PassiveSkillInfo& info) {
    info.set_id(row.id);
    // Unlike active skills and buffs, which send their text id, a passive skill sends the table's
    // `remark` as its name.
    info.set_name(row.remark);
    info.set_cooldown(row.coolDown);
    info.set_initcooldown(row.initialCooldown);
    info.set_passiveskilltype(row.passiveskilltype);
    info.set_skilltime(row.skilltime);
    info.set_roundeffectcount(row.effectCount);
    // The table holds a number and the message a flag; 0 and negative numbers both mean no.
    info.set_mustalive(row.mustAlive > 0);
    info.set_when(row.when);
    // The pairs hold pointers, so the strings and vectors aren't copied on the way. Empty logics
    // are kept, and the index stays the column's.
    for (auto [name, parameters] : {std::pair(&row.effectLogic, &row.effectParams), std::pair(&row.effectLogic_2, &row.effectParams_2),
                                    std::pair(&row.effectLogic_3, &row.effectParams_3)}) {
        auto& logic = *info.add_effectlogics();
        logic.set_effectlogic(*name);
        Add(logic.mutable_effectparams(), *parameters);
    }
    for (auto [name, parameters] :
         {std::pair(&row.preconditions_1, &row.precondParams_1), std::pair(&row.preconditions_2, &row.precondParams_2),
          std::pair(&row.preconditions_3, &row.precondParams_3), std::pair(&row.preconditions_4, &row.precondParams_4),
          std::pair(&row.preconditions_5, &row.precondParams_5), std::pair(&row.preconditions_6, &row.precondParams_6)}) {
        // Here, unlike the logics above, empty columns are dropped and the rest close up. With
        // only columns 1 and 3 filled, the message gets two conditions, at index 0 and 1.
        if (name->empty()) continue;
        auto& condition = *info.add_preconditions();
        condition.set_precondition(*name);
        Add(condition.mutable_preparams(), *parameters);
    }
}

void Fill(const TalentTableData& row, TalentInfo& info) {
    info.set_id(row.id);
    info.set_skillgroupid(row.skillGroupId);
    info.set_cooldown(row.coolDown);
    info.set_gainsp(row.gainSp);
    FillEffects(row, info);
    // A talent has a single pair in its message, where a skill has a list of three.
    info.set_boomid(row.boomID_1);
    info.set_boomskillid(row.boomSkillID_1);
}

}  // namespace

// Cuts at ';' into operations, then at ':' into name and parameters, then at ',' into single
// parameters. "damage:120,fire; heal" gives "damage" with "120" and "fire", then "heal" with none.
void ParseEffectLogic(std::string_view text, EffectOpsList& operations) {
    // Operations left from an earlier call would otherwise stay in front of the new ones.
    operations.clear_effectops();
    // The whole text must be this word, in upper or lower case. It sets the flag and leaves the
    // list of operations empty.
    if (ToLower(text) == "revert") {
        operations.set_isrevert(true);
        return;
    }
    for (std::string_view piece : Split(text, ';')) {
        // An empty piece adds an operation too, with an empty name. So an empty column yields one
        // nameless operation, not an empty list.
        EffectOpInfo& operation = *operations.add_effectops();
        auto parts = Split(Trim(piece), ':');
        // Names are lowered, so their case in the table doesn't matter; parameters keep theirs,
        // and any blanks around their commas.
        operation.set_effectlogicname(ToLower(parts[0]));
        if (parts.size() < 2) continue;
        for (std::string_view parameter : Split(parts[1], ',')) operation.add_effectlogicparams(std::string(parameter));
    }
}

void FillWeather(WeatherSkillInfo& info, int weatherId) {
    const WeatherTableData* row = Tables::Get<WeatherDataSet>().WeatherList.Find(weatherId);
    // It returns before the first setter, so `info` stays just as the caller passed it.
    if (!row) return;
    info.set_weatherid(weatherId);
    info.set_weathertype(row->weathertype);
    info.set_skillid_1(row->weatherSkillId_1);
    info.set_skillid_2(row->weatherSkillId_2);
    // Each range is a list of two, down first and then up; the order is all that tells them apart.
    // Since these calls append, a record that is filled twice would hold four.
    info.add_weatherchangeround_1(row->weatherforecastdown);
    info.add_weatherchangeround_1(row->weatherforecastup);
    info.add_weatherchangeround_2(row->skillforecastdown);
    info.add_weatherchangeround_2(row->skillforecastup);
    info.add_initialweatherchangeround(row->initialforecastdown);
    info.add_initialweatherchangeround(row->initialforecastup);
}

// Each loop adds one record for each row, in the table's order.
void FillBattleRules(GameBattle_InitSkill& rules) {
    for (const auto& row : Tables::Get<SkillDataSet>().skillList) Fill(row, *rules.add_skillinfos());
    for (const auto& row : Tables::Get<SceneSkillDataSet>().sceneSkillList) {
        SceneSkillInfo& info = *rules.add_sceneskillinfos();
        info.set_id(row.id);
        info.set_lastround(row.lastRound);
        info.set_roundskill(row.roundSkill);
    }
    for (const auto& row : Tables::Get<BuffDataSet>().buffList) Fill(row, *rules.add_buffinfos());
    for (const auto& row : Tables::Get<BuffDataSet>().BuffTagList) {
        BuffTagInfo& info = *rules.add_bufftags();
        info.set_id(row.id);
        info.set_bufftag(row.tag);
    }
    // `fusioneffect` isn't sent; the message gets only the three buff ids and the row's own.
    for (const auto& row : Tables::Get<BuffFusionDataSet>().BuffFusionList) {
        BuffFusionInfo& info = *rules.add_bufffusions();
        info.set_id(row.id);
        info.set_basebuffid(row.basebuffid);
        info.set_addbuffid(row.addbuffid);
        info.set_outputbuffid(row.outputbuffid);
    }
    for (const auto& row : Tables::Get<PassiveSkillDataSet>().skillList) Fill(row, *rules.add_passiveskillinfos());
    for (const auto& row : Tables::Get<TalentDataSet>().TalentList) Fill(row, *rules.add_talentinfos());
    // Passes the id rather than the row, since `FillWeather` also serves callers that know only
    // the id. It finds the row again by it.
    for (const auto& row : Tables::Get<WeatherDataSet>().WeatherList) FillWeather(*rules.add_weatherskillinfos(), row.id);
}

}  // namespace Orvane
