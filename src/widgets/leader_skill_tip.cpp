/*
 * Fills the tip of a leader's skill and works out the skill's level from the talents in the
 * leader's record. Init writes the words, then the talent lines and the lock notice, and last fits
 * the frame to them. Closing it deselects the button that opened it and posts an event, unless the
 * tip was hidden through OnClickHide.
 */
#include "widgets/leader_skill_tip.h"

#include <algorithm>

#include "data/hero/units.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/server_data_manager.h"
#include "data/skill/skill_table.h"
#include "data/skill/talent_table.h"
#include "engine/event_system.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "widgets/skill_icon.h"
#include "widgets/skill_tips.h"
#include "widgets/words.h"

namespace Orvane {

/// The record keeps talent and level in one number.
int TalentLevel(const LeaderHero& leader, int group) {
    // The last two digits are the level and the rest is the group: 120305 is group 1203 at level
    // 5. A group not in the record has level 0.
    for (int talent : leader.Info().talents())
        if (talent / 100 == group) return talent % 100;
    return 0;
}

namespace {

/// Talents that make a skill stronger count from its own first level, lit or not.
int ExtraLevels(const LeaderSkillUnlock& row) {
    // Groups without a row in the table are not counted.
    return static_cast<int>(std::ranges::count_if(row.enhancedtalent, [](int group) {
        const LeaderFabaoTalent* node = Tables::Get<LeaderMainDataSet>().LeaderFabaoTalentList.Find(group);
        return node && node->isstrength == 1;
    }));
}

/// 0 for a skill that only a talent brings, before it is lit.
int Reached(const LeaderHero& leader, const LeaderSkillUnlock& row) {
    // With two groups, one of them strengthening, lit to levels 2 and 0, this gives 1 + 2 + 0 = 3.
    int level = ExtraLevels(row);
    for (int group : row.enhancedtalent) level += TalentLevel(leader, group);
    return level;
}

// Rows come in the order of the groups, and within a group in table order. ShowLines derives
// levels from their places, so this order matters.
std::vector<const TalentTableData*> TalentRows(const std::vector<int>& groups) {
    std::vector<const TalentTableData*> rows;
    for (int group : groups)
        for (const TalentTableData& row : Tables::Get<TalentDataSet>().TalentList)
            if (row.talent_group_id == group) rows.push_back(&row);
    return rows;
}

}  // namespace

// A skill that is not lit yet is still shown at level 1.
int LeaderSkillInfoUI::SkillLevel(const LeaderHero& leader, const LeaderSkillUnlock& row) {
    return std::max(Reached(leader, row), 1);
}

void LeaderSkillInfoUI::Init(const ISkill& skill, const LeaderHero& leader, Button* newOpener) {
    opener = newOpener;
    quiet = false;
    const LeaderSkillUnlock* row = Tables::Get<LeaderMainDataSet>().GetLeaderSkillUnlockBySkillId(skill.GetId());
    int level = row ? SkillLevel(leader, *row) : 1;
    Get("name")->SetText(Describe(skill.GetName()));
    Get("skillDesComponent/des")->SetText(Describe(skill.GetDes()));
    ShowRestAndCost(*this, skill);
    // Hidden first, because ShowLock only ever makes it visible.
    Get("lock")->SetVisible(false);
    // Without an unlock row ShowLines does not run, so lines already in the list must be removed
    // here.
    if (!row) Get<List>("skillDesList/ActiveList")->RemoveChildrenToPool();
    if (row) {
        ShowLines(leader, *row);
        ShowLock(leader, *row);
    }
    Get<SkillIcon>("skillIcon2")->Init(&skill, level);
    ShowTags(*Get<List>("tagList"), skill);
    // Must come last: it reads the number of lines and whether the lock is visible.
    FitFrame();
}

/// As high as its words.
void LeaderSkillInfoUI::FitFrame() {
    Ref<Object> frame = Get("frame"), lines = Get("skillDesList"), lock = Get("lock");
    auto list = Get<List>("skillDesList/ActiveList");
    int count = list->ChildCount();
    // Four lines of 50 with a gap of 5, in an area at 200 that is 300 high, end at 200 + 220 =
    // 420; a frame at 20 then becomes 416 high. More lines are capped at the area's height.
    // Without lines the lock decides.
    float end = count
                    ? lines->Y() + std::min(lines->Height(), static_cast<float>(count) * (list->GetChildAt(0)->Height() + list->LineGap()))
                    : lock->Y() + (lock->Visible() ? lock->Height() : 0);
    frame->SetHeight(end + 16 - frame->Y());
}

void LeaderSkillInfoUI::ShowLines(const LeaderHero& leader, const LeaderSkillUnlock& row) {
    // Without strengthening talents the lines come from the unlocking group, and none of them is
    // marked as active.
    bool grows = !row.enhancedtalent.empty();
    auto talents = TalentRows(grows ? row.enhancedtalent : std::vector{row.unlocktalentgroupid});
    int extra = ExtraLevels(row), reached = Reached(leader, row);
    Get<List>("skillDesList/ActiveList")->Fill(talents.size(), [&](Component& line, size_t place) {
        // Skipped rows still take up a place, which keeps the levels of the later ones right.
        if (place == 0 || talents[place]->level == 0) return false;
        // With one extra level and a talent lit to 2, reached is 3: the row at place 2 needs 3 and
        // is active, the one at place 3 needs 4 and is not.
        int reachedAt = static_cast<int>(place) + extra;
        line.GetController("state")->SetPage(grows && reached >= reachedAt ? "activation" : "notactive");
        line.Get("TalentName")->SetText(Describe(talents[place]->talentname_des));
        line.Get("Value")->SetText(std::to_string(reachedAt));
        line.Get("Des")->SetText(Describe(talents[place]->talentskill_des));
        return true;
    });
}

void LeaderSkillInfoUI::ShowLock(const LeaderHero& leader, const LeaderSkillUnlock& row) {
    auto* hub = ServerDataManager::Instance();
    bool levelReached = hub && hub->playerData.Level() >= row.unlocklevel;
    // A group id below 1 means that no talent is needed.
    bool talentNeeded = row.unlocktalentgroupid >= 1, talentLit = TalentLevel(leader, row.unlocktalentgroupid) >= 1;
    if (levelReached && (!talentNeeded || talentLit)) return;
    std::string words;
    if (talentNeeded) {
        auto talents = TalentRows({row.unlocktalentgroupid});
        std::string talent = talents.empty() ? "" : Describe(talents.front()->talentname_des);
        // A talent without a name leaves the lock hidden.
        if (talent.empty()) return;
        words = row.unlocklevel >= 1 ? LocalizedDataTool::GetStringWithFormat("LEADER_SKLII_LOCK_T", row.unlocklevel, talent)
                                     : LocalizedDataTool::GetStringWithFormat("LEADER_SKLII_LOCK_S", talent);
    } else {
        words = LocalizedDataTool::GetStringWithFormat("LEADER_SKLII_LOCK_F", row.unlocklevel);
    }
    Get("lock")->SetText(words);
    Get("lock")->SetVisible(true);
}

void LeaderSkillInfoUI::OnClickHide() {
    // Set before Dispose, because OnClose reads it to leave out the event.
    quiet = true;
    Dispose();
}

void LeaderSkillInfoUI::OnClose() {
    if (opener) opener.Get()->SetSelected(false);
    // The stage outlives the bus.
    if (auto* bus = quiet ? nullptr : EventSystem::Instance()) bus->PostEvent(MessageDefine::On_LeaderSkillUI_Close);
}

}  // namespace Orvane
