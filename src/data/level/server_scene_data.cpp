/*
 * Keeps the player's progress as the server reports it and works out from it what is won, locked
 * or next in the story. The handlers set up in Register fill sceneMap and chapterstarMap; the
 * queries join these with the level tables and the player's own level and checkpoint. Until a
 * scene reply has been taken in, `known` is false and LevelIsLock answers ERROR. The story record
 * is derived on demand and kept until the next full scene reply.
 */
#include "data/level/server_scene_data.h"

#include <algorithm>

#include "data/item/server_bag_data.h"
#include "data/notice/notice_center.h"
#include "data/refusal.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/question.h"
#include "platform/log.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {
const LevelDataSet& Levels() {
    return Tables::Get<LevelDataSet>();
}
const ServerPlayerData* Player() {
    return ServerDataManager::Instance() ? &ServerDataManager::Instance()->playerData : nullptr;
}

// Both parts are added, but only the normal one is shown, and only if a window function has been
// set.
void Receive(const rewardsdata& rewards) {
    for (const rewardsInfo* part : {&rewards.normal(), &rewards.extra()}) AddReward(*part);
    if (ServerSceneData::showRewards && rewards.has_normal()) ServerSceneData::showRewards(rewards.normal());
}
}  // namespace

void ServerSceneData::Register(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameMessage_GCFetchSceneRET, GameMessage_GCChapterBoxInfoPushRET>();
    dispatcher.On(
        [](const GameMessage_GCFetchSceneRET& reply) {
            if (BringsNothing(reply)) return;
            auto& scenes = ServerData<ServerSceneData>();
            // The reply replaces everything. Without the clear, levels it no longer names would
            // remain, and UpdateScene would hold on to old wins.
            scenes.sceneMap.clear();
            scenes.known = true;
            // Zero means not worked out yet, so StoryRecord derives it again from the new scenes.
            scenes.storyRecord = 0;
            for (const auto& scene : reply.scene_info()) scenes.UpdateScene(scene);
        },
        "GameMessageDispatcher.OnGCFetchScene");
    dispatcher.On(
        [](const GameMessage_GCFetchChapterRET& reply) {
            if (BringsNothing(reply)) return;
            auto& scenes = ServerData<ServerSceneData>();
            scenes.chapterstarMap.clear();
            for (const auto& boxes : reply.chapterstarboxinfo()) scenes.UpdateChapterStar(boxes);
        },
        "GameMessageDispatcher.OnGCFetchChapter");
    dispatcher.On(
        [](const GameMessage_GCChapterBoxInfoPushRET& push) {
            // A push changes only the boxes it names; the others stay, unlike after a full fetch.
            for (const auto& boxes : push.boxes()) ServerData<ServerSceneData>().UpdateChapterStar(boxes);
            EventSystem::Instance()->PostEvent(MessageDefine::OnChapterBoxInfoPushRet);
        },
        "GameMessageDispatcher.OnChapterBoxInfoPushRET");
    dispatcher.On(
        [](const GameMessage_GCReqSceneBoxRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // The box is marked before the event goes out, so listeners already see it as claimed.
            ServerData<ServerSceneData>().UpdateBoxState(reply.levelid());
            Receive(reply.rewards());
            EventSystem::Instance()->PostEvent(MessageDefine::OnReqSceneBoxRET);
        },
        "GameMessageDispatcher.OnReqSceneBoxRET");
    dispatcher.On(
        [](const GameMessage_GCGetChapterStarBoxRewardRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // No box state changes here; those arrive through UpdateChapterStar.
            Receive(reply.rewards());
            EventSystem::Instance()->PostEvent(MessageDefine::OnChapterBoxInfoPushRet);
        },
        "GameMessageDispatcher.OnGetChapterStarBoxRewardRET");
}

void ServerSceneData::ClaimBox(int levelId) {
    GameMessage_CGReqSceneBox request;
    request.set_levelid(levelId);
    AskOnce(request);
}

// The request's chapterid carries the id of a star row. Boxes count from 1 here, but from 0 in
// ChapterStarReward::Get.
void ServerSceneData::ClaimStarBox(int starRow, int box) {
    GameMessage_CGGetChapterStarBoxReward request;
    request.set_chapterid(starRow);
    request.set_starlvid(box);
    AskOnce(request);
}

void ServerSceneData::UpdateScene(const SceneInfo& info) {
    Scene& scene = sceneMap[static_cast<int>(info.config_id())];
    auto state = static_cast<State>(info.scene_state());
    // A level that was won stays won: whoever loses it later keeps what it has opened.
    if (scene.state == State::Finish && state != State::Finish) return;
    // A further win replaces all four values with the server's; the old finishMod bits aren't
    // merged in.
    scene = {state, info.box_state(), info.finish_mod(), info.star()};
    NoticeCenter::Instance().SetUpdate();
}

void ServerSceneData::UpdateBoxState(int levelId) {
    auto scene = sceneMap.find(levelId);
    // A level without a scene is logged and not added, so no claimed box appears for an unknown
    // level.
    if (scene == sceneMap.end()) return LogSystem::Error("领取无效的关卡{0}宝箱成功！", levelId);
    scene->second.box = 2;
    NoticeCenter::Instance().SetUpdate();
}

void ServerSceneData::UpdateChapterStar(const chapterstarboxinfo& info) {
    ChapterStarReward reward(info.chapterid(), {info.box1(), info.box2(), info.box3()});
    if (!reward.chapterStarData) return LogSystem::Error("章节{0}领奖数据不存在", info.chapterid());
    // The server names a star row, while GetChapterReward asks by chapter and difficulty. A row
    // with groupId 3 and difficultyType 1 is filed under 31. The check above must come first,
    // since the key is read from the row.
    int key = LevelDataSet::ChapterDifficultyToID(reward.chapterStarData->groupId, reward.chapterStarData->difficultyType);
    chapterstarMap.insert_or_assign(key, reward);
}

// An unknown level gives a default Scene: state None, no box, no stars.
ServerSceneData::Scene ServerSceneData::Find(int levelId) const {
    auto scene = sceneMap.find(levelId);
    return scene == sceneMap.end() ? Scene{} : scene->second;
}

bool ServerSceneData::LevelIsFinish(int levelId, int finishMod) const {
    Scene scene = Find(levelId);
    // No requested bit may be missing. Asking for 5 when 4 is held leaves 5 & ~4 = 1, so false;
    // when 7 is held, 0 is left, so true. A request of 0 asks for a win of whatever kind.
    return scene.state == State::Finish && (finishMod & ~scene.finishMod) == 0;
}

ServerSceneLockErr ServerSceneData::LevelIsLock(int levelId) const {
    if (!known) return ServerSceneLockErr::ERROR;
    const LevelInfoData* level = Levels().GetLevelInfo(levelId);
    // A level that isn't in the table counts as open, and a won one stays open whatever its
    // conditions say.
    if (!level || LevelIsFinish(levelId)) return ServerSceneLockErr::Unlock;
    if (!Player() || Player()->Level() < level->lvLimit) return ServerSceneLockErr::LevelLimit;
    // Unlock names the level to be won first, in the ways given by scenecheckmod; 0 means there is
    // none. The player's level was checked before, so LevelLimit hides PreLimit when both apply.
    return level->Unlock && !LevelIsFinish(level->Unlock, level->scenecheckmod) ? ServerSceneLockErr::PreLimit : ServerSceneLockErr::Unlock;
}

ServerSceneData::State ServerSceneData::LevelChallengeIsLock(int levelId) const {
    if (LevelIsFinish(levelId)) return State::Finish;
    const LevelInfoData* level = Levels().GetLevelInfo(levelId);
    return level && level->Unlock && !LevelIsFinish(level->Unlock, level->scenecheckmod) ? State::Fail : State::Unlock;
}

bool ServerSceneData::StoryIsOver(int storyId) const {
    if (!Player() || !Player()->AchieveCheckpoint(storyId)) return false;
    const LevelStoryData* step = Player()->Checkpoint() == storyId ? Levels().GetStoryData(storyId) : nullptr;
    // Only the step the checkpoint stands on can still have an unwon battle that counts. For other
    // reached steps the row stays null and the answer is true.
    return !step || step->storyType != static_cast<int>(Orvane::StoryType::Level) || step->levelId < 1 || LevelIsFinish(step->levelId, 1);
}

ServerSceneLockErr ServerSceneData::ChapterIsLock(const LevelChapterData& chapter) const {
    if (!StoryIsOver(chapter.unlockStory)) return ServerSceneLockErr::StoryLimit;
    // If unlockLevel names no level, LevelIsLock reports it open once the scenes are known, and
    // only the story holds the chapter back.
    return LevelIsLock(chapter.unlockLevel);
}

int ServerSceneData::GetChapterDiffculty(const LevelChapterData& chapter) const {
    const LevelStoryData* end = Levels().GetChapterEndStory(chapter.id);
    // Until the chapter's last real story step is over, no difficulty counts as done, even if its
    // levels are won.
    if (end && !StoryIsOver(end->id)) return 0;
    const auto* difficulties = Levels().GetChapterLevelList(chapter.id);
    if (!difficulties) return 0;
    // A difficulty is done when the last level in its list is won. The count stops at the first
    // that isn't, and an empty list stops it too: with 0 and 1 done and 2 open the result is 2.
    auto open =
        std::ranges::find_if_not(*difficulties, [&](const auto& levels) { return !levels.empty() && LevelIsFinish(levels.back()->id); });
    return static_cast<int>(open - difficulties->begin());
}

const ChapterStarReward* ServerSceneData::GetChapterReward(int chapter, int difficulty) const {
    auto found = chapterstarMap.find(LevelDataSet::ChapterDifficultyToID(chapter, difficulty));
    return found == chapterstarMap.end() ? nullptr : &found->second;
}

int ServerSceneData::GetLastPassLevel(int difficulty) const {
    int last = -1;
    for (const auto& [id, scene] : sceneMap) {
        const LevelInfoData* level = scene.state == State::Finish ? Levels().GetLevelInfo(id) : nullptr;
        // sceneMap has no order, so the greatest id has to be gathered over all entries.
        if (level && level->gameplayType == 1 && level->difficultyType == difficulty) last = std::max(last, id);
    }
    return last;
}

int ServerSceneData::GetChapterLastLevel(int chapter, int difficulty) const {
    const auto* levels = Levels().GetChapterLevelList(chapter, difficulty);
    if (!levels) return -1;
    // Searches from the back, so the last won level in table order is found, even if earlier ones
    // are still open.
    auto won = std::find_if(levels->rbegin(), levels->rend(), [&](const LevelInfoData* level) { return LevelIsFinish(level->id); });
    return won == levels->rend() ? -1 : (*won)->id;
}

int ServerSceneData::StoryRecord() const {
    const auto& stories = Levels().storyList;
    if (storyRecord || stories.empty()) return storyRecord;
    const LevelStoryData* story = &stories.front();
    if (!sceneMap.empty()) {
        auto open = std::ranges::find_if(stories, [&](const LevelStoryData& step) {
            return step.storyType == static_cast<int>(Orvane::StoryType::Level) && step.levelId != -1 && !LevelIsFinish(step.levelId, 1);
        });
        // When no battle is open, the search starts from the last step of the table.
        story = open == stories.end() ? &stories.back() : &*open;
        // Steps back over what leads up to the battle, within its chapter. With 11 a won battle,
        // 12 a movie and 13 the open battle, it goes from 13 to 12 and stops, as 11 is a battle.
        // Testing for the first row comes first because story[-1] would lie outside the list
        // there.
        while (story != &stories.front() && story[-1].chapterId == story->chapterId &&
               story[-1].storyType != static_cast<int>(Orvane::StoryType::Level)) {
            --story;
            // Steps without a chapter lead back to the very first row, which also ends the loop.
            if (story->chapterId == 0) story = &stories.front();
        }
    }
    return storyRecord = story->id;
}

void ServerSceneData::SaveStoryRecord(int storyId) {
    // Calling StoryRecord() first makes sure that a record not yet derived is compared too. The
    // record never moves back here.
    storyRecord = std::max(StoryRecord(), storyId);
}

}  // namespace Orvane
