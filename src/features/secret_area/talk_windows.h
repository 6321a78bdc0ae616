#pragma once

#include <string>
#include <vector>

#include "data/hero/units.h"
#include "data/secret_area/secret_area_args.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A room where somebody stands: what he says, and the answers to it. Nothing opens it a second time, so the back key leaves it open.
class RoomTalkWindow : public EnforceWindow {
public:
    /// With a `SecretAreaRoomData`.
    void SetData(EventArgs* args) override;
    void RegisterEvent() override;

protected:
    /// One of the row's answers, by its number from 1. Those without words aren't offered.
    struct Answer {
        int number = 0, words = 0, type = 0;
        int price = 0;  ///< below 0 it costs so much of the way's money
    };

    void MakeRoom(const char* component);
    virtual void ShowRoom() = 0;
    virtual void OnAnswer(const Answer& answer, int place) = 0;

    void Say(int words);
    void ShowAnswers(std::vector<Answer> all);
    /// The earlier one leaves. With `grows` he comes nearer.
    void ShowFigure(int hero, bool grows);
    void ShowPurse(const char* place);
    int Server() const { return room.msgStartRoom->room_server_id(); }

    SecretAreaRoomData room;

private:
    void OnTapAnswer(EventContext& context);
    void ShowMoney();

    std::vector<Answer> answers;  ///< as they are offered
    std::string purse;            ///< shows the player's money
};

/// Somebody has a question. An answer may lead to the next one, which takes its place.
class DialogRoomWindow final : public RoomTalkWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::DialogRoomWindow; }
    void RegisterEvent() override;

protected:
    void OnInit() override { MakeRoom("DialogRoomWindow"); }
    void ShowRoom() override;
    void OnAnswer(const Answer& answer, int place) override;

private:
    void OnNextEvent(EventArgs* args);
};

/// Heals, changes the team, or goes on.
class RestRoomWindow final : public RoomTalkWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::RestRoomWindow; }

protected:
    void OnInit() override { MakeRoom("RestRoomWindow"); }
    void ShowRoom() override;
    void OnAnswer(const Answer& answer, int place) override;
};

/// Somebody pays for a hero's help elsewhere.
class ExploreDialogRoomWindow final : public RoomTalkWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ExploreDialogRoomWindow; }
    void UnRegisterEvent() override;

protected:
    void OnInit() override { MakeRoom("ExploreDialogRoomWindow"); }
    void ShowRoom() override;
    void OnAnswer(const Answer& answer, int place) override;
};

/// Who shall go.
class ExploreRoomWindow final : public RoomTalkWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ExploreRoomWindow; }

protected:
    void OnInit() override;
    void ShowRoom() override;
    void OnAnswer(const Answer&, int) override {}

private:
    bool Fits(const NormalHero& hero) const;
    void DrawHero(int place, Component& item);
    void OnHero(EventContext& context);
    void OnClickConfirm();
    void OnClickCancel();

    std::vector<Ref<NormalHero>> heroes;  ///< who may go
    int chosen = -1;
};

}  // namespace Orvane
