/*
 * Numbers the windows in two separate enums, one for full-screen pages and one for pop-ups. Each
 * list is a macro that applies X to its names in turn: here X makes enumerators, and another
 * definition of X can make strings in the same order, which keeps number and name in step. NameOf
 * goes from a value to its name; PageNamed and EnforcePageNamed go back, with Null for failure.
 * Since the numbers come from the order, a new name belongs at the end of its list.
 */
#pragma once

#include <string>
#include <string_view>

namespace Orvane {

/// The full-screen pages, in the order of their numbers, which scripts and tables use.
// clang-format off
#define ORVANE_PAGES(X) \
    X(LogoWindow) X(LoginWindow) X(MainCityWindow) X(BattleStartWindow) X(MainMapWindow) X(GachaMainWindow) \
    X(EquipmentWindow) X(HeroDevelopWindow) X(InfiniteTowerWindow) X(SocialWindow) X(LeaderDevelopWindow) \
    X(SpiritAnimalMainWindow) X(ExpeditionWindow) X(MissionWindow) X(ArenaWindow) X(CoachMatchWindow) X(MatchWindow) \
    X(ShopWindow) X(StoryMainWindow) X(StoryDialogWindow) X(SecretAreaEntranceWindow) X(ActivityWindow) \
    X(BattleEndWindow) X(HeroCombineWindow) X(HeroComposeWindow) X(SearchGodWindow) X(PrepositionWindow) \
    X(ChallengeInstanceWindow) X(AwakeWindow) X(PVPMainWindow) X(PVPChooseHeroWindow) X(PVPChooseWindow) \
    X(HeroAchivesWindow) X(HeroAchiveRecordWindow) X(HeroAchiecsPhotoWindow) X(GuildWindow) \
    X(EquipmentStrengthenWindow) X(ActivityInstanceWindow) X(NormalPVETeamWindow) X(SearchGodsPVETeamWindow) \
    X(ActivityInstancePVETeamWindow) X(MultiPVETeamSelectionWindow) X(TeamPvcPVESelectionWindow) X(MonopolyWindow) \
    X(SpiritAnimalOldMainWindow)
// clang-format on

enum class WindowPage : int {
    // Takes 0, so the names start at 1: LogoWindow is 1, MainCityWindow 3. Lookups that fail
    // return it, and a value-initialised WindowPage holds it, too.
    Null,
// X is defined just for this expansion and undefined right after it, because the pop-ups define it
// anew.
#define X(name) name,
    // A name put in the middle moves those behind it: one more before MainCityWindow would make
    // that 4 instead of 3, and numbers already written in scripts and tables would mean other
    // pages. Length follows the last name, at 46 for the 45 pages here; it is a bound, not a page.
    ORVANE_PAGES(X)
#undef X
        Length
};

/// The pop-ups, in the order of their numbers.
// clang-format off
#define ORVANE_POPUPS(X) \
    X(TestEnforceWindow) X(PopWarningWindow) X(DebugEnforceWindow) X(TeamSelectionWindow) X(TeamEditWindow) \
    X(EditNameWindow) X(SpiritAnimalMainWindow) X(BattleEndWindow) X(WarningWindow) X(BattleWarningWindow) \
    X(PropsConfirmationWindow) X(TurningWaitWindow) X(GachaResultWindow) X(LeaderDevelopWindow) X(EquipTipWindow) \
    X(EquipLevelupWindow) X(SuitDetailWindow) X(SelectAssistWindow) X(SynthesisWindow) X(MailWindow) \
    X(RewardWarningWindow) X(PreRoomPlatformWindow) X(CreatePreRoomWindow) X(PreRoomWindow) \
    X(PreRoomInvitationWindow) X(ReceivePreRoomInvitationWindow) X(MultiTeamSelectionWindow) \
    X(PreRoomPlayerMenuWindow) X(LevelWindow) X(DrawCardWindow) X(LuckyStoreWindow) X(ExpeditionTeamSelectionWindow) \
    X(BoxShowWarningWindow) X(MissionGuideWindow) X(MissionGuideInfoWindow) X(MaterialChooseWindow) \
    X(AgreementWindow) X(AnnouncementWindow) X(LineWindow) X(CreateWindow) X(ServerChooseWindow) X(LucyStoreWindow) \
    X(HalidomRewardWindow) X(TipItemWindow) X(TipFashionWindow) X(TipHeroCardWindow) X(TipEquipWindow) \
    X(TipGodBeastWindow) X(DefenceSelectionWindow) X(CoachWindow) X(TeamMatchSelectionWindow) \
    X(TeamPvcSelectionWindow) X(ShopItemBuyWindow) X(ShopGiftItemBuyWindow) X(QuickPurchaseWindow) X(PromptWindow) \
    X(BagextensionWindow) X(SecretAreaMultiTeamSelectionWindow) X(SecretAreaSingleTeamSelectionWindow) \
    X(SecretAreaPrepareRoomWindow) X(HalidomBagWindow) X(TeamMemberWindow) X(SecretAreaMapWindow) X(BarWindow) \
    X(DialogRoomWindow) X(SecretAreaShopWindow) X(ExploreRoomWindow) X(ExploreDialogRoomWindow) X(RestRoomWindow) \
    X(SecretAreaRestRoomiTeamSelectionWindow) X(GuideDialogWindow) X(EntranceUnlockWindow) X(HalidomTipWindow) \
    X(DrawBattleItemWindow) X(DanmuWindow) X(GuideBubbleWindow) X(BattleGuideBubbleWindow) X(BlessWindow) \
    X(ForceGuildBattleFinishWIndow) X(ForceGuildMainCitySysWIndow) X(PicExplainWindow) X(DropExplainWindow) \
    X(PassBoxShowWindow) X(MarqueeWindow) X(AwakeShowWindow) X(AwakeFashionShowWindow) X(AwakePromptShowWindow) \
    X(ArenaDefenceInfoWindow) X(ArenaDuanInfoWindow) X(PlayerInfoWindow) X(PVCLevelPromoteWindow) X(PersonalWindow) \
    X(ChatWindow) X(GachaMultResultWindow) X(ExplainTipWindow) X(GachaRecordWindow) X(WarningEquipReplaceWindow) \
    X(BattleBuffInfoWindow) X(HeroEquiReplaceWindow) X(NewRegionWindow) X(IntelligenceWindow) X(SearchEndWindow) \
    X(SpiritSynthesisWindow) X(SpiritAnimalSynthesisWindow) X(SearchGodsTeamWindow) X(TipStrengthTimeWindow) \
    X(GiftBagWindow) X(BuySecretAreaTimeWindow) X(PVPSearchWindow) X(CreateGuildWindow) X(GuildListWindow) \
    X(ChangeIconWindow) X(GuildApplyWindow) X(ApplyRqstWindow) X(GuildPlayerInfoWindow) X(PVPLevelPromoteWindow) \
    X(PVPRecordWindow) X(PVPDuanWindow) X(EditGuildName) X(TipCommonWindow) X(RankingListWindow) \
    X(PVPFriendInviteWindow) X(PVPInviteAgreeWindow) X(HeroFashionWindow) X(HeroCommentWindow) X(SkinGetWindow) \
    X(HeroAchiecsRankPhotoWindow) X(BattleEndNewWindow) X(PVPBattleEndWindow) X(PlayerHeadChangeWindow) \
    X(PlayerHeadExistWindow) X(HeroEquiBagExtendWindow) X(QuickGoToShopWindow) X(ActivityInstanceTeamWindow) \
    X(GoldCoinBattleEndWindow) X(ShareWindow) X(HelpWindow)
// clang-format on

enum class EnforceWindowPage : int {
    // Counted apart from the pages, though some names are in both: BattleEndWindow is 8 here and
    // 23 there. So a bare number says nothing until it is known which enum it belongs to, and a
    // cast from one to the other gives a different window.
    Null,
#define X(name) name,
    ORVANE_POPUPS(X)
#undef X
        Length
};

// A value outside the names, Length included, gives its decimal digits instead: WindowPage(-1)
// becomes "-1".
std::string NameOf(WindowPage page);
std::string NameOf(EnforceWindowPage page);
/// Null for a name that no page has.
WindowPage PageNamed(std::string_view name);
// The whole name must match, case included, as in ForceGuildBattleFinishWIndow with its capital I.
// Digits that NameOf gave for a value without a name aren't read back; they give Null.
EnforceWindowPage EnforcePageNamed(std::string_view name);

}  // namespace Orvane
