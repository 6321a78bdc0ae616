#pragma once

#include <deque>
#include <vector>

#include "toolkit/component.h"

namespace Orvane {

class ModBattle;
struct BattleDialogControlTableData;

/// What units say to each other, at the moments that the table of dialogs names.
class BattleDialogs {
public:
    enum class Moment { RoundStart = 1, ActionStart = 2, RoundEnd = 3, FirstRound = 4 };

    explicit BattleDialogs(Component& content);
    void CheckDialog(Moment moment);
    /// Other lines instead of those that wait. Gives them a number.
    int SetBattleDiaLogList(std::vector<int> lines);
    /// After those that wait.
    int Add(const std::vector<int>& lines);
    /// The last of them has been read, or others have taken their place.
    bool IsOver(int list) const;
    void Update();
    /// Nobody says anything any more.
    void Stop();

private:
    /// The latest action: who used which skill on whom.
    struct Action {
        int hero = 0, skill = 0, group = 0, target = 0;
    };
    static Action ActionOf(const ModBattle& battle);
    bool Fits(const BattleDialogControlTableData& rule, const ModBattle& battle, Moment moment) const;
    bool ShowNext();

    Ref<Component> battleDialog;
    std::deque<int> battleDiaLogList;
    Action last;
    double aimTime = 0;  ///< when the line that shows is over; 0 without one
    int list = 0;        ///< counts them
    bool stopped = false;
};

}  // namespace Orvane
