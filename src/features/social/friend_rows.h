#pragma once

#include "data/social/server_friend_list.h"
#include "toolkit/component.h"

namespace Orvane {

/// One line about a player: his head, whether he is here, and the hero whom he lends.
class PersonRow : public Component {
public:
    void Init(const FriendPtr& player);
    int64_t Guid() const { return player ? player->Guid() : 0; }

protected:
    FriendPtr player;
};

/// A friend: greetings, a talk, a duel.
class FriendItem final : public PersonRow {
public:
    void OnConstruct() override;
    void Init(const FriendPtr& player);
    void ShowPoints();

private:
    void OnChat();
    void OnDuel();
};

/// Somebody who wants to become one.
class FriendApplyItem final : public PersonRow {
public:
    void OnConstruct() override;
};

/// Somebody who might.
class FriendSearchItem final : public PersonRow {
public:
    void OnConstruct() override;
    void Init(const FriendPtr& player);
    void SetSend() { Get("addButton")->SetGrayed(true); }
};

}  // namespace Orvane
