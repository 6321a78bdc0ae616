/*
 * Feeds server answers to the client's copies of heroes, bag, teams and costumes, and checks that
 * they still agree with each other afterwards. The fixture starts from two dressed heroes, their
 * pieces in the bag and a team that holds both, each delivered through the dispatcher. The tests
 * then send one more answer, or hand out a reward directly, and look at the copies on the other
 * side of the link: a hero who goes must leave his team slot, and a piece must know its wearer.
 * Heroes, pieces and teams refer to each other by guid, with 0 for nobody.
 */
#include <gtest/gtest.h>

#include "data/data_manager.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/server_team_data.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/account.pb.h"
#include "protocol/develop.pb.h"
#include "protocol/pve.pb.h"

namespace Orvane {
namespace {

using namespace GameMessage;

// These are table ids, shared by heroes or pieces of the same kind. The small numbers used further
// down, such as 1, 2 or 70, are guids of single ones.
constexpr int sylva = 5010, awakenedSylva = 5011, brom = 3010, helmet = 50001111;

/// The client's copies, fed with answers as the server sends them.
struct Roster : testing::Test {
    GameEventSystem events;
    DataManager tables;
    ServerDataManager hub;
    MessageDispatcher dispatcher;
    // Members are initialised in the order of their declaration, so the references are bound after
    // the hub is built and before the constructor's body sends the first answers.
    ServerHeroData& heroes = ServerData<ServerHeroData>();
    ServerBagData& bag = ServerData<ServerBagData>();
    ServerTeamData& teams = ServerData<ServerTeamData>();

    Roster() {
        events.Init();
        tables.Init();
        tables.LoadAsset();
        ServerDataManager::Register(dispatcher);
        GameMessage_GCFetchHeroInventoryRet inventory;
        *inventory.add_heroes() = Hero(1, sylva, 4);
        *inventory.add_heroes() = Hero(2, brom, 2);
        // A link is told from both ends: the hero lists the guid of his piece here, and the piece
        // names its wearer in the bag's answer. The heroes come first, so at that moment the bag
        // doesn't hold their pieces yet.
        inventory.mutable_heroes(0)->add_equip_armor(70);
        inventory.mutable_heroes(1)->add_equip_armor(71);
        Answer(inventory);
        GameMessage_GCFetchBagRET all;
        *all.add_itemlist() = Piece(70, 1);
        *all.add_itemlist() = Piece(71, 2);
        Answer(all);
        GameMessage_GCFetchTeamRet presets;
        presets.set_mainteamtag(1);
        auto* team = presets.add_team_info_list();
        team->set_tag(1);
        // The guids 9 and 8 belong to no hero of the inventory. They fill their slots, which shows
        // that changes to the heroes leave other entries alone.
        for (int64_t guid : {9, 8, 1, 2, 0, 0}) team->add_heroes(guid);
        Answer(presets);
    }
    ~Roster() override { events.Release(); }

    // The message is copied, so a test may go on changing its own and send it again. Dispatching
    // has taken effect when this returns, as the tests check right after it.
    template <class Message>
    void Answer(const Message& message) {
        dispatcher.Dispatch({MessageIdOf(*Message::descriptor()), std::make_shared<Message>(message)}, nullptr);
    }
    static HeroInfo Hero(int64_t guid, int config, int star) {
        HeroInfo hero;
        hero.set_guid(guid);
        hero.set_config_id(config);
        hero.set_star_level(star);
        hero.set_level(5);
        // Merely asking for the mutable part makes it present, though empty.
        hero.mutable_attr();
        return hero;
    }
    static itemInfo Piece(int64_t guid, int64_t wearer) {
        itemInfo item;
        item.set_type(50);
        item.mutable_equip()->set_id(helmet);
        item.mutable_equip()->set_guid(guid);
        item.mutable_equip()->set_equip_hero_guid(wearer);
        return item;
    }
};

TEST_F(Roster, AFedHeroLeavesEverywhereAndItsEquipmentAsChosen) {
    // The choice decides what becomes of the fed hero's piece 71: with 1 it disappears, with 2 it
    // stays in the bag and is worn by nobody. In the second round the answer itself has to bring
    // the piece back, since the first one removed it.
    for (int choice : {1, 2}) {
        SCOPED_TRACE(choice);
        // The reference is taken before the answer and must show level 9 after it, so the hero is
        // updated in place and not replaced by a new object.
        Ref<NormalHero> before = heroes.GetNormalHero(1);
        GameMessage_GCHeroLevelUpRet fed;
        *fed.mutable_opthero() = Hero(1, sylva, 4);
        fed.mutable_opthero()->set_level(9);
        fed.mutable_opthero()->add_equip_armor(70);
        *fed.add_feedheroes() = Hero(2, brom, 2);
        *fed.add_impactequip() = Piece(71, 0).equip();
        fed.set_optequiptype(choice);
        Answer(fed);
        EXPECT_FALSE(heroes.GetHeroBaseByGuid(2));
        EXPECT_EQ(heroes.GetNormalHeroList().size(), 1u);
        EXPECT_EQ(teams.GetTeamInfoByTag(Orvane::TeamTag::One)->heroes, (std::array<int64_t, 6>{9, 8, 1, 0, 0, 0}));
        EXPECT_EQ(before->GetLevel(), 9) << "who holds the hero sees its new state";
        EXPECT_EQ(before->Equips().size(), 1u);
        EXPECT_EQ(bag.GetEquip(71) != nullptr, choice == 2);
        EXPECT_TRUE(choice == 1 || bag.GetEquip(71)->equippedHero == 0);
        *fed.mutable_opthero() = Hero(2, brom, 2);
        // With nobody left to feed, the same message now delivers hero 2 as the raised one, which
        // gives the second round somebody to feed.
        fed.clear_feedheroes();
        Answer(fed);
    }
}

TEST_F(Roster, ARefusedAnswerChangesNothing) {
    GameMessage_GCHeroLevelUpRet refused;
    // A result other than 0 means refusal, and then the hero named in the message must stay even
    // though he is listed as fed.
    refused.set_result(1001);
    *refused.add_feedheroes() = Hero(2, brom, 2);
    Answer(refused);
    EXPECT_TRUE(heroes.GetNormalHero(2));
}

TEST_F(Roster, AwakeningKeepsTheHeroAndGivesItsNewForm) {
    Ref<NormalHero> hero = heroes.GetNormalHero(1);
    GameMessage_GCHeroAwakeRET awake;
    *awake.mutable_hero() = Hero(1, awakenedSylva, 4);
    // The guid stays 1 and the table id changes, so the reference from before has to compare equal
    // and yet report the awakened form.
    Answer(awake);
    EXPECT_EQ(heroes.GetNormalHero(1), hero);
    EXPECT_TRUE(hero->IsAwake());
}

TEST_F(Roster, TheWholeStateAnewLeavesHeroesDressed) {
    GameMessage_GCPlayerInfoRET all;
    *all.add_heroes() = Hero(1, sylva, 5);
    // The hero names piece 72 by guid and the piece comes in the same message, so both have to be
    // taken in before he can be dressed. Hero 2 and piece 70 aren't in it and are gone.
    all.mutable_heroes(0)->add_equip_armor(72);
    *all.add_itemlist() = Piece(72, 1);
    Answer(all);
    EXPECT_EQ(heroes.GetNormalHeroList().size(), 1u);
    ASSERT_EQ(heroes.GetNormalHero(1)->Equips().size(), 1u);
    EXPECT_FALSE(bag.GetEquip(70));
}

TEST_F(Roster, WhatAFightTaughtIsKnownWithoutTheHeroesRecords) {
    constexpr int64_t sylvas = 1, broms = 2, leaders = 3;
    summonerInfo player;
    player.set_level(12);
    hub.playerData.InitDataFromServer(player);
    LeaderInfo leader;
    leader.set_guid(leaders);
    const LeaderInfo* all[] = {&leader};
    heroes.Replace(all);
    struct Case {
        const char* what;
        int64_t unit;
        int before, now, known;
    };
    // The cases build on each other. When the new level is missing, the old one given is taken;
    // when both are 0, a hero keeps the 5 already known. A leader then takes the player's 12, even
    // though the case before left him at 8.
    for (const Case& c : {Case{"a level more", sylvas, 5, 6, 6},
                          {"none told after the fight", broms, 5, 0, 5},
                          {"none told at all", broms, 0, 0, 5},
                          {"a leader", leaders, 7, 8, 8},
                          {"who goes by the player", leaders, 0, 0, 12}}) {
        rewardsInfo rewards;
        auto& change = *rewards.add_exp();
        change.set_heroguid(c.unit);
        change.set_lvold(c.before);
        change.set_lvnew(c.now);
        change.set_expnew(40);
        AddReward(rewards);
        EXPECT_EQ(heroes.GetHeroBaseByGuid(c.unit)->GetLevel(), c.known) << c.what;
        EXPECT_EQ(heroes.GetHeroBaseByGuid(c.unit)->GetExp(), 40) << c.what;
    }
}

TEST_F(Roster, OnlyGroupsCollectedLaterAreNew) {
    GameMessage_GCFectchHeroCollectionRET groups;
    // The first answer sets the base, so nothing in it is new. It comes unsorted, 501 before 301,
    // and a lookup can't count on order.
    for (int group : {501, 301}) groups.add_herogroupid(group);
    Answer(groups);
    EXPECT_FALSE(heroes.IsNewCollected(501));
    groups.add_herogroupid(602);
    Answer(groups);
    EXPECT_TRUE(heroes.IsNewCollected(602));
    EXPECT_TRUE(heroes.IsCollected(301));
}

TEST_F(Roster, AFashionIsStoredOnceAndWithItsHero) {
    constexpr int fashion = 43005012;
    std::vector<bool> shown;
    // The hook is static and the lambda refers to a local vector, so it must be taken off again
    // before the test ends.
    ServerHeroSkinData::ShowSkinGetWindow = [&](const auto&, bool owned) { shown.push_back(owned); };
    rewardsInfo reward;
    reward.add_items()->set_id(fashion);
    AddReward(reward);
    reward.mutable_items(0)->set_existtype(1);
    AddReward(reward);
    // The list of his costumes marks what he owns, and what comes doesn't.
    GameMessage_GCGetFashionListRET list;
    auto& group = *list.add_herofashion();
    group.set_heroid(Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(fashion)->herogroupid);
    *group.add_fashions() = reward.items(0);
    Answer(list);
    // Without the mark, only the list received before can tell that the costume is owned. That
    // makes the third entry true, after false for the first gift and true for the marked one.
    reward.mutable_items(0)->clear_existtype();
    AddReward(reward);
    ServerHeroSkinData::ShowSkinGetWindow = nullptr;
    EXPECT_EQ(shown, (std::vector{false, true, true}));
    EXPECT_TRUE(ServerData<ServerHeroSkinData>().HaveFashion(fashion));
    EXPECT_EQ(bag.GetItemCount(fashion), 0);
}

TEST_F(Roster, NewMarksGoWithWhatTheyMark) {
    rewardsInfo reward;
    *reward.add_items() = Piece(80, 0);
    *reward.add_heroes() = Hero(3, brom, 1);
    AddReward(reward);
    EXPECT_TRUE(bag.HaveNewEquip());
    EXPECT_TRUE(heroes.IsNewHero(3));
    // The whole state names neither piece 80 nor hero 3. A mark left behind would announce
    // something the player doesn't have.
    GameMessage_GCPlayerInfoRET all;
    *all.add_heroes() = Hero(1, sylva, 5);
    Answer(all);
    EXPECT_FALSE(bag.HaveNewEquip());
    EXPECT_FALSE(heroes.HaveNewHero());
}

TEST_F(Roster, AnExpeditionTakesTwoWhoCanStand) {
    std::vector<AnabasisInstanceHeroBlood> left(2);
    left[0].set_heroguid(1);
    left[0].set_blood(350);
    left[1].set_heroguid(2);
    // With -1 hero 2 can't fight, and hero 1 with 350 isn't enough alone, although 9 and 8 still
    // fill slots. Before any health is told, and after the reset, both heroes count as fit.
    left[1].set_blood(-1);
    const Orvane::Team& team = *teams.GetTeamInfoByTag(Orvane::TeamTag::One);
    EXPECT_TRUE(heroes.HeroBloodCanEnterBattle(team));
    heroes.UpdataAnabasisInstanceHeroBlood(left);
    EXPECT_EQ(heroes.GetNormalHero(1)->GetAnabasisInstanceHeroBlood(), 350);
    EXPECT_FALSE(heroes.HeroBloodCanEnterBattle(team));
    heroes.ResetAnabasisAllHeroBlood();
    EXPECT_TRUE(heroes.HeroBloodCanEnterBattle(team));
}

}  // namespace
}  // namespace Orvane
