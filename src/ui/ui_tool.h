#pragma once

#include <string>

#include "toolkit/package.h"

namespace Orvane {

/// Where the pictures of each kind stand. An unknown one gives an empty address, which shows nothing.
class UITool {
public:
    static std::string GetHeroIcon(const std::string& name) { return Package::ItemUrl("HeroIcon", name); }
    static std::string GetHeroIconPVP(const std::string& name) { return Package::ItemUrl("HeroIconPVP", name); }
    static std::string GetHeroPic(const std::string& name) { return Package::ItemUrl("HeroPicture", name); }
    static std::string GetAchivesHeroIcon(const std::string& name) { return GetFashionPic(name); }
    static std::string GetHeroAchiveIcon(const std::string& name) { return GetFashionPic(name); }
    static std::string GetFashionPic(const std::string& name) { return Package::ItemUrl("FashionPicture", name); }
    static std::string GetLeaderIcon(const std::string& name) { return Package::ItemUrl("leaderCard", name); }
    static std::string GetItemIcon(const std::string& name) { return Package::ItemUrl("MaterialIcon", name); }
    static std::string GetEquipIcon(const std::string& name) { return Package::ItemUrl("EquipIcon", name); }
    static std::string GetSkillIcon(const std::string& name) { return Package::ItemUrl("SkillIcon", name); }
    static std::string GetBuffIcon(const std::string& name) { return Package::ItemUrl("BattleUI", name); }
    static std::string GetGodBeastIcon(const std::string& name) { return Package::ItemUrl("GodBeastIcon", name); }
    static std::string GetDuanIcon(const std::string& name) { return GetUserIcon(name); }
    static std::string GetUserIcon(const std::string& name) { return Package::ItemUrl("UserHeadIcon", name); }
    static std::string GetPortraitIcon(const std::string& name) { return GetHeadOrFrameIcon(name); }
    static std::string GetHeadOrFrameIcon(const std::string& name) { return Package::ItemUrl("PlayerHeadIcon", name); }
    static std::string GetLevelIcon(const std::string& name) { return Package::ItemUrl("LevelIcon", name); }
    static std::string GetMissionIcon(const std::string& name) { return Package::ItemUrl("MissionWindow", name); }
    static std::string GetShopIcon(const std::string& name) { return Package::ItemUrl("ShopWindow", name); }
    static std::string GetHalidomIcon(const std::string& name) { return Package::ItemUrl("SecretAreaWindow", name); }
    static std::string GetPublicRes(const std::string& name) { return GetResourceIcon(name); }
    static std::string GetResourceIcon(const std::string& name) { return Package::ItemUrl("PublicUI", name); }
};

}  // namespace Orvane
