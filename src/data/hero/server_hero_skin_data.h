#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

namespace Orvane {

class MessageDispatcher;
struct HeroFashionMainTableData;

namespace GameMessage {
class itemInfo;
}

/// The fashions that the player owns, by hero group.
class ServerHeroSkinData {
public:
    struct Fashion {
        int id = 0;
        int64_t endTime = 0;
        bool owned = false;  ///< marked so by the server: it doesn't come as something new again
    };

    static void Register(MessageDispatcher& dispatcher);

    const std::vector<Fashion>& GetHeroSkinByGroupId(int group) const;
    bool HaveFashion(int fashionId) const;
    /// A fashion has come, or its record has changed. The player sees it; one that he owned already isn't stored again.
    void AddHeroSkin(const GameMessage::itemInfo& item);
    /// Asks for all of them anew.
    void RefreshSkin();

    /// Shows what came, and whether the player had it already.
    static inline std::function<void(const HeroFashionMainTableData& fashion, bool owned)> ShowSkinGetWindow;

private:
    std::map<int, std::vector<Fashion>> heroSkinDic;
};

}  // namespace Orvane
