#pragma once

#include <vector>

#include "protocol/battle.pb.h"
#include "toolkit/component.h"
#include "toolkit/list.h"

namespace Orvane {

class BattleField;

/// Who acts when: heads on their way to the strip's end. Whoever acts now stands there, larger, with those close behind.
class TurnStrip {
public:
    using Queue = google::protobuf::RepeatedPtrField<GameBattleMsg::HeroQueueInfo>;

    explicit TurnStrip(Ref<Component> timeLine);
    /// Moves the heads in so many seconds. The strip is `maxTimeLine` long.
    void Refresh(const BattleField& field, const Queue& heroque, int maxTimeLine, float time);

private:
    struct TurnIco {
        int heroPos;
        Ref<Component> obj;
        int timeline = 0;
    };
    TurnIco& GetTurnIco(int heroPos);
    static void SetTurnIcon(Component& head, const BattleField& field, int heroPos);
    /// Those who stand at the end: the acting one last, before it up to four whom hardly anything keeps from their turn.
    static std::vector<int> Ready(const Queue& heroque, int acting, int maxTimeLine);
    std::vector<float> Spread(const std::vector<const GameBattleMsg::HeroQueueInfo*>& places, int maxTimeLine,
                              const std::vector<int>& ready) const;

    Ref<Component> timeLine;
    Ref<List> prepairList;
    Vec2 begin, length;
    std::vector<TurnIco> turnIco;
};

}  // namespace Orvane
