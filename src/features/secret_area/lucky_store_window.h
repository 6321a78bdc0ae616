#pragma once

#include <optional>

#include "data/secret_area/secret_area_args.h"
#include "engine/question.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// How a wheel turns: it gains speed, runs, and slows down until the sector that was drawn lies under the pointer. Degrees count
/// clockwise.
class WheelTurn {
public:
    /// `stop` is the place on the wheel that shall lie under the pointer.
    WheelTurn(float rotation, float stop);
    /// The wheel's rotation after so many seconds more.
    float Advance(float seconds);
    bool Ended() const { return phase == End; }

private:
    enum Phase { Gains, Runs, ComesRound, Slows, End };
    void SlowDown(float frames);

    float gain, gainTime, runTime, curve;
    float rotation, stop, speed = 0, time = 0;  // speed in degrees for a sixtieth of a second
    float target = 0, slowing = 0, highest = 0;
    Phase phase = Gains;
};

/// Three wheels that win halidoms, keys and tickets, for a key each.
class LuckyStoreWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::LuckyStoreWindow; }
    void SetData(EventArgs* args) override;
    // A wheel turns on while something covers it.
    void RegisterEvent() override;
    void UnRegisterEvent() override { routines.StopAll(); }

protected:
    void OnInit() override;

private:
    static constexpr int wheels = 3;
    struct Sector {
        int number;  ///< from 0
        std::vector<int> angles;
    };

    void RefreshShop();
    void RefreshSelect(int wheel);
    void SetReady(bool isReady);
    std::optional<Sector> GetAngByTypeNum(int type, int count) const;

    void OnClickTable(EventContext& context);
    void OnClickStartDraw();
    void OnClickBackButton();
    void OnSecretAreaLuckDrawRET(EventArgs* args);

    Routine WaitForAnswer();
    Routine Turn(LuckDrawRETAgs result);
    Routine ProcessResult(LuckDrawRETAgs result);

    int selected = 1;
    bool ready = true;  ///< nothing turns, and nothing is asked
    Question draw;
    Routines routines;
};

}  // namespace Orvane
