#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Orvane {

namespace GameMessage {
class FriendInfo;
class GameMessage_GCEnterSceneRET;
}  // namespace GameMessage
struct TestStagegMsg;

// The battles that the client computes itself begin here.

/// The game server has let the player into a level of the story. False for one that this client doesn't know.
bool StartStoryBattle(const GameMessage::GameMessage_GCEnterSceneRET& entry);
/// A friend who lends a hero, by his guid; he remembers when. Whoever knows the player's friends sets it.
extern std::function<const GameMessage::FriendInfo*(int64_t guid, int64_t assisttime)> assistingFriend;

/// What only a test battle has: the opening's, a hero's demonstration, a developer's.
struct TestBattle {
    int background = 0;
    bool isTestPlay = false;                 ///< a hero's demonstration: nobody comments on it
    std::shared_ptr<TestStagegMsg> returns;  ///< where it was started; none for other tests
};
/// The one that was started last.
const TestBattle& CurTestBattle();

/// By the description "Test/NAME.json" among the content. False when there is none.
bool StartTestBattle(const std::string& name, bool isIntroBattle = false, std::shared_ptr<TestStagegMsg> returns = nullptr);
inline bool EnterTestBattle() {
    return StartTestBattle("testBattle");
}
inline bool EnterIntroBattle() {
    return StartTestBattle("introBattle", true);
}

}  // namespace Orvane
