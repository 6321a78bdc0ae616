/*
 * Plays one step at a time: each call of Act looks for known windows, and the first one found
 * decides what is tapped. Without a seed Pick returns 0, so the same offers lead to the same
 * choices; with one, a generator chooses. Sending a hero and answering a dialogue are linked by a
 * flag that outlasts the call. The World is held by reference and must outlive the object.
 */
#pragma once

#include <random>
#include <string>

#include "secret_area/map_window.h"
#include "support/battle_steps.h"
#include "toolkit/list.h"

namespace Orvane {

/// Somebody on the secret islands who does what there is to do: always the first that is offered, or whatever chance says.
class Islander {
public:
    explicit Islander(World& world) : world(world) {}
    Islander(World& world, unsigned seed) : world(world), random(seed), guesses(true) {}

    /// One step, if there is anything to do.
    void Act() {
        if (Shows("WarningWindow")) return Tap("WarningWindow/OKButton2");
        if (Shows("HalidomRewardWindow")) return Tap("HalidomRewardWindow/black");
        // Without a seed Pick gives 0, so get is tapped; in the shop below 0 likewise means
        // closing without buying.
        if (Shows("EquipTipWindow")) return Tap(Pick(2) ? "EquipTipWindow/sell" : "EquipTipWindow/get");
        if (Shows("BlessWindow")) return Bless();
        if (Shows("SecretAreaRestRoomiTeamSelectionWindow")) return Tap(Shows("startbutton") ? "startbutton" : "n73");
        if (Shows("ExploreRoomWindow")) return Send();
        for (const char* talk : {"DialogRoomWindow", "ExploreDialogRoomWindow", "RestRoomWindow"})
            if (Shows(talk)) return Answer(std::string(talk) + "/selectList");
        if (Shows("SecretAreaShopWindow")) return Tap(Pick(2) ? "SecretAreaShopWindow/buyButton" : "SecretAreaShopWindow/closeButton");
        if (Shows("SecretAreaPrepareRoomWindow")) return Tap("SecretAreaPrepareRoomWindow/startbutton");
        if (Shows("SecretAreaMapWindow")) return GoOn();
        // Reached only when none of the windows above shows; without a battle neither this nor the
        // next step does anything.
        if (Object* sign = SpeechSign()) return void(world.player.Tap(sign));
        LetThemFight();
    }

private:
    static bool Shows(const std::string& path) { return Player::Find(path) != nullptr; }
    // count must not be 0 when guessing, as it divides.
    unsigned Pick(size_t count) { return guesses ? static_cast<unsigned>(random() % count) : 0; }
    void Tap(const std::string& path) {
        world.player.Wait(0.2f);  // what has just opened may still be moving
        world.player.Tap(path);
    }
    void Choose(const std::string& list) {
        auto* items = dynamic_cast<Component*>(Player::Find(list));
        if (items && items->ChildCount() > 0)
            world.player.Tap(items->GetChildAt(static_cast<int>(Pick(static_cast<size_t>(items->ChildCount())))));
    }
    void Bless() {
        Choose("listBlessSelect");
        // The first button that is there and not grayed is tapped, so btnQuit comes last as the
        // way out.
        for (const char* button : {"btnConfirm", Pick(2) ? "btnChange" : "btnUpgrade", "btnQuit"})
            if (Shows(button) && !Player::Find(button)->Grayed()) return Tap(button);
    }
    void Answer(const std::string& list) {
        world.player.Wait(0.2f);
        auto* items = dynamic_cast<Component*>(Player::Find(list));
        // The flag is read and cleared even if the list is missing, so it sways one answer only:
        // the last entry is tapped once, then choosing goes on as usual.
        if (!std::exchange(nobody, false) || !items) return Choose(list);
        world.player.Tap(items->GetChildAt(items->ChildCount() - 1));
    }
    /// A hero for a favour, if there is one.
    void Send() {
        world.player.Wait(0.2f);
        Choose("ExploreRoomWindow/heroList");
        // Looked at only after a hero was tapped; a missing button counts like a disabled one.
        nobody = !Player::Find("corfirmButton") || !Player::Find("corfirmButton")->Enabled();
        Tap(nobody ? "cancelButton" : "corfirmButton");
    }
    void GoOn() {
        world.player.Wait(0.2f);
        std::vector<Object*> roads;
        for (int place = 1; place <= 12; ++place) {
            auto* room = dynamic_cast<SecretAreaRoomButton*>(Player::Find("SecretAreaMapWindow/place" + std::to_string(place)));
            if (room && room->GetState() == SecretAreaRoomButton::State::Next) roads.push_back(room);
        }
        // Roads stand in order of place: with 4, 5 and 6 open, a Pick of 1 leads to 5, and without
        // a seed it is 4.
        if (!roads.empty()) world.player.Tap(roads[Pick(roads.size())]);
    }

    World& world;
    std::mt19937 random;
    bool guesses = false;
    bool nobody = false;  ///< could be sent to do the favour
};

}  // namespace Orvane
