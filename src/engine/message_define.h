/*
 * Defines the numbers of all events, with the game's own kept in a single macro list.
 * ORVANE_EVENTS applies whatever X means at that moment to each name in turn, so a user defines X,
 * expands the list and undefines X again; the enum below does so here, and the table of names
 * behind EventName does the same with strings. Number and name both follow from the position in
 * the list, so removing or inserting a name shifts every later event, and a name listed twice
 * doesn't compile. The framework's events have an enum of their own, whose numbers come before the
 * game's.
 */
#pragma once

#include <string>

namespace Orvane {

/// The events that the framework itself posts.
enum class MessageInternal { Transmit_Mod = 0, OnPlayRecordFinish = 1, Length = 2 };

/// The game's events, in the order of their numbers, which scripts use too: new ones go to the end.
// clang-format off
#define ORVANE_EVENTS(X) \
    X(Start) X(TransmitMod) X(TransmitModEnd) X(UpdateFinish) X(LogoFinish) X(GetPageEditor) X(OnLCCheckUpdateRET) \
    X(OnGetAnnouncement) X(OnLoginServerLoginAck) X(OnLoginServerLoginFail) X(OnGetServerList) \
    X(OnGateServerLoginAck) X(OnLoginFinish) X(OnLoginFail) X(OnLoginCreateRole) X(OnGameServerLoginFail) \
    X(OnSdkLoginSuccess) X(OnSdkLoginFail) X(OnSdkPaySuccess) X(OnSdkPayFail) X(OnGetUserInfoSuccess) \
    X(OnGetUserInfoFail) X(OnRoundStartPlay) X(OnRoundStart) X(SelectAvatar) X(ShowSceneEffect) X(PlayMovie) \
    X(PlaySpineAnim) X(OnAutoFight) X(ShowUIRTTCamera) X(UpdateSummonBar) X(ShowSpeedLine) X(HideBattleUI) \
    X(FirstTimeChangeHeadUI) X(OnAutoAttackState) X(OnChangeScaleState) X(OnCountDownOver) X(OnChangeTimeScale) \
    X(OnChangeTimeScaleRet) X(OnJumpMovie) X(OnJumpAllMovie) X(OnJumpAllMovieRet) X(OnChangeJumpAllMovieState) \
    X(OnRfreshItemList) X(OnDeleteItemList) X(OnSetAutoSkill) X(OnRfreshAutoSkill) X(OnSelfLeaveBattle) X(OnConnect) \
    X(OnDisConnect) X(OnConnectError) X(OnConnectLine) X(OnSendFail) X(AfterReconnect) X(StartTurningWait) \
    X(StopTurningWait) X(TurningWaitOverTime) X(OnReconnectFinish) X(RoomHeartBeatOverTime) X(OnStartMatching) \
    X(OnLeaveMatching) X(OnFetchDataStart) X(OnFetchDataEnd) X(SceneEvent_PlayTimeLine) X(GodBeast_LevelUp) \
    X(GodBeast_MaterialCombine) X(GodBeast_SelectCore) X(Refresh_GodBeastLevelUp) X(Refresh_GodBeastMaterialCombine) \
    X(Refresh_GodBeastSelectCore) X(Refresh_GodBeastCoreUp) X(Refresh_GodBeastCoreUnlock) X(Out_GodBeastUI) \
    X(GodBeast_AddSelfGodExpData) X(GodBeast_AddSelfGodExp) X(GodBeast_OneKeyData) X(GodBeast_OneKeyUI) \
    X(HeroPiece_Combine) X(Refresh_HeroPiece_Combine) X(Hero_LvUp) X(Refresh_Hero_LvUp) X(Hero_StartUp) \
    X(Refresh_Hero_StartUp) X(Hero_Awake) X(Refresh_Hero_Awake) X(Hero_AwakeMaterialSynthesis) \
    X(Refresh_Hero_AwakeMaterialSynthesis) X(Refresh_Hero_Lock) X(Refresh_Hero_Awake_End) \
    X(Refresh_Hero_Equip_Fashion) X(Refresh_Hero_Fashion_List) X(On_Change_HeroFashion) X(On_Change_HeroFasionState) \
    X(On_Exit_HeroFashionWin) X(On_Change_HeroInFashionWin) X(On_Goto_HeroFashionCurrent) X(LeaderHero_Change) \
    X(Refresh_LeaderHero_Change) X(LeaderHero_Skill) X(Refresh_LeaderHero_Skill) X(LeaderHero_Change_PropertyPoint) \
    X(Refresh_LeaderHero_PropertyPoint) X(LeaderHero_Reset_PropertyPoint) X(Refresh_LeaderHero_Reset_PropertyPoint) \
    X(LeaderHero_Talent_Up) X(Refresh_LeaderHero_Talent_Up) X(LeaderHero_Sacrifice) X(Refresh_LeaderHero_Sacrifice) \
    X(On_LeaderSkillUI_Close) X(Infinite_Tower_Msg) X(Refresh_Infinite_Tower) X(Infinite_Tower_Fight) \
    X(Refresh_Infinite_Tower_Fight) X(Infinite_Tower_Strategy) X(Refresh_Infinite_Tower_Strategy) \
    X(Infinite_Tower_Battle_End) X(Guide_Tower_Finish) X(Play_Unlock_Anim) X(Challenge_Result_Msg) X(Awake_Map_Msg) \
    X(Awake_Instance_Msg) X(Awake_Buy_Time_Msg) X(Synchronization_Data) X(Synchronization_UI) X(OnBattleStartMsg) \
    X(OnRoundStartMsg) X(OnSelectSkillMsg) X(OnRoundLogicMsg) X(OnBattleEndMsg) X(OnGodBeastSkillMsg) X(OnNextStage) \
    X(OnStageStart) X(OnSkillGainSP) X(OnGodBeastGainSP) X(OnShowSkill) X(OnGodStartSkill) X(OnFightEnd) \
    X(OnRoundEnd) X(OnSpAdd) X(OnSkillInfoChange) X(ChangeLoadingState) X(DragPage) X(WarningConfirm) \
    X(WarningCancel) X(OnGachaRet) X(GachaBegin) X(OnGachaRecordRet) X(OnEquipEquipRet) X(OnUnEquipEquipRet) \
    X(OnLevelEquipRet) X(OnSellEquipRet) X(OnAskFriendInfoRet) X(OnOperateFriendRet) X(OnSearchFriendRet) \
    X(OnChangeAssistHeroRet) X(OnRandomPlayerRet) X(OnFriendPointChange) X(OnFriendPointSend) X(OnFriendPointRecv) \
    X(OnRequireMailBoxRET) X(OnRecvMail) X(OnRequireRewardRET) X(OnDelMailRET) X(OnPreRoomCreateRET) \
    X(OnPreRoomReplyInviteRET) X(OnPreRoomLeaveRET) X(OnPreRoomUpdateRET) X(OnPreRoomKickPlayerRET) \
    X(OnPreRoomRejectRET) X(OnPreRoomTimeOutRET) X(OnPreRoomReadyRET) X(OnPreRoomInfoRET) X(OnPreRoomEnterRET) \
    X(OnPreRoomOneKeyEnterRET) X(OnPreRoomChangeMasterRET) X(OnPreRoomChangePreRoomTypeRET) \
    X(OnPreRoomBeKickPlayerRET) X(OnPreRoomRefreshRecentList) X(OnPreRoomRefreshGuildList) \
    X(OnPreRoomRejectRefreshRET) X(OnUpdateSelectHeroInfo) X(OnGetAnabasisInstanceInfo) \
    X(OnGetAnabasisInstanceInfoRefresh) X(OnAnabasisInstancnFight) X(OnAnabasisInstanceBuy) \
    X(OnAnabasisInstanceBuyRefresh) X(OnAnabasisInstanceGetBuff) X(OnAnabasisInstanceGetBuffRefresh) \
    X(OnAnabasisInstanceGetBuffMainRefresh) X(OnAnabasisInstanceGetAward) X(OnAnabasisInstanceGetAwardRefresh) \
    X(OnAnabasisInstanceGetAwardMainRefresh) X(OnAnabasisInstanceReset) X(OnAnabasisInstanceResetRefresh) \
    X(OnAnabasisInstanceFightResult) X(OnAnabasisInstanceAddBuff) X(OnAnabasisInstanceAddBuffRefresh) \
    X(OnAnabasisInstanceAddBuffMainRefresh) X(OnAnabasisInstanceOpenIsland) X(OnInvitePVPFightResult) \
    X(OnFetchPVPFightResult) X(OnFetchPVPEndBack) X(OnRequireMissionRET) X(OnCommitMissionRET) \
    X(OnOpenMissionBoxRET) X(OnPushMissionRET) X(OnPVCGetBaseInfo_Data) X(OnPVCGetDetailInfo_Data) \
    X(OnPVCChangeDefineTeam_Data) X(OnPVCFightRET_Data) X(OnPVCChangeEnemy_Data) X(OnPVCRewardDailyKill_Data) \
    X(OnPVCGetTrainInfo_Data) X(OnPVCTrainInfoFight_Data) X(OnPVCGetFightResult_Data) \
    X(OnPVCGetTrainInfoFightResult_Data) X(OnPVCGCPVCGetBoxReward_Data) X(OnPVCGCPVCGetSpecialBoxReward_Data) \
    X(OnPVCGCPVCGetAllBoxReward_Data) X(OnPVCGCPVCGetAllBoxInfoReward_Data) X(OnPVCGCPVCGetTrainGetBoxReward_Data) \
    X(OnPVCGCPVCGetTrainGetAllBoxReward_Data) X(OnPVCGetBaseInfo_Refresh) X(OnPVCFightWinGetBaseInfo_Refresh) \
    X(OnPVCChangeDefineTeamInfo_Refresh) X(OnPVCDetialInfo_Refresh) X(OnPVCFightRET_Refresh) \
    X(OnPVCChangeEnemy_Refresh) X(OnPVCRewardDailyKill_Refresh) X(OnPVCGetTrainInfo_Refresh) \
    X(OnPVCTrainInfoFight_Refresh) X(OnPVCGetTrainInfoFightResult_Refresh) X(OnPVCGCPVCGetBoxReward_Refresh) \
    X(OnPVCGCPVCGetSpecialBoxReward_Refresh) X(OnPVCGCPVCGetAllBoxReward_Refresh) \
    X(OnPVCGCPVCGetAllBoxInfoReward_Refresh) X(OnPVCGCPVCGetTrainGetBoxReward_Refresh) \
    X(OnPVCGCPVCGetTrainGetAllBoxReward_Refresh) X(OnPVCGCPVCGetTrainGetAllBoxReward_Check) \
    X(OnPVCGCPVCGetTrainGetAllBoxReward_Leave) X(OnPVCGCPVCGetGetAllBoxReward_Leave) X(OnPVCTrainInfoFight_Open) \
    X(OnPVCClearArenaMsg) X(OnBackToArena) X(OnPVCGetEnemyInfo) X(OnPVCShowEnemyDetial) X(OnPVCGetRecord_Data) \
    X(OnPVCGetRecord_Refresh) X(OnPVCGetCheckPointAllBox) X(OnLoadingBattleFinish) X(OnEndBattleDialog) \
    X(OnShopInfoRET) X(OnShopBuyRET) X(OnTestFightEnd) X(OnAttrRefresh) X(StaminaRecover) X(OnBuyStaminaRET) \
    X(OnBuyBagExternRET) X(OnBuyEquipBagExternRET) X(OnBuyBagExternRefreshUI) X(OnBuyEquipBagExternRefreshUI) \
    X(OnStartSecretRoomLogic) X(OnStartSelectRoad) X(OnSecretAreaInfoRET) X(OnSecretAreaEquipHalidomRET) \
    X(OnSecretAreaReadyRET) X(OnSecretAreaBoxUpdata) X(OnSelectRoadRET) X(OnSecretAreaBattleEndRET) \
    X(OnSecretAreaRefreshShopRET) X(OnSecretAreaBuyHalidomRET) X(OnSecretAreaExpeditionRET) \
    X(OnUpdateSecretSingleSelectHeroInfo) X(OnUpdateSecretAreaChangeHero) X(OnUpdateSecretAreaAllRecoverHero) \
    X(OnUpdateSecretAreaEvent) X(OnUpdateSecretAreaEventShowRward) X(OnUpdateSecretAreaEventNewEvent) \
    X(OnSecretAreaOpenBox) X(OnSecretAreaComfirmBox) X(OnSecretAreaStartItem) X(OnStartSecretAreaStartItem) \
    X(OnSecretAreaSelectItem) X(OnSecretAreaSwitchBar) X(UpdateCountDown) X(ShowCountDown) X(HideCountDown) \
    X(SetHalidomActive) X(OnSecretAreaLuckDrawRET) X(OnRoomHeartBeat) X(OnGameHeartBeat) X(GuideOpenWindow) \
    X(GuideOpenEnforceWindow) X(GuideLevelEnd) X(GuideFirstOpenWindow) X(CloseGachaResult) X(EnableDanmu) \
    X(OpenBattleSendDanmu) X(GuideScrollMainCity) X(GuideScrollMainMap) X(CommentLoadFish) X(SendSucceed) \
    X(TumpResult) X(OnReqSceneBoxRET) X(ShowNewMarquee) X(PlayMarquee) X(PlayMarqueeEnd) X(HideMarquee) \
    X(OnHeroCombine) X(OnHeroLock) X(OnRefreshActivity) X(OnRefreshAnnouncement) X(OnRevcChat) \
    X(OnRecvPrivateRecord) X(OnRecvPrivateData) X(OnBeginChat) X(OnRefreshHorn) X(OnRefreshRecentlyRecord) \
    X(PauseVideo) X(PlayVideo) X(AnnocementFaceClosed) X(CarnivalButtonRefresh) X(OnStartSearchCtrl) \
    X(OnGiveUpSearchCtrl) X(OnRefreshSearchGodWindow) X(OnSearchGodFightEnd) X(OnGetGiftBag) \
    X(OnBuySecretAreaTimesRET) X(OnSearchGodsBothLevel) X(OnRecvPVPMainData) X(OnAskRankList) X(OnAskCreateGuildRet) \
    X(OnAskJoinGuildRet) X(OnAskGuildInfoRet) X(OnAskSetGuildInfoRet) X(OnAskGuildInfoPush) X(OnAskGuildListRet) \
    X(OnAskLeaveGuildRET) X(OnAskGuildMemberListRET) X(OnAskSearchGuildRET) X(OnAskGuildApproveApplyRET) \
    X(OnAskSetGuildRole) X(OnDealApproveApply) X(OnAskGuildCheckIn) X(OnRefreshApplyWindow) \
    X(OnGetGuidMemberInfoRet) X(OnRecvPVPRecord) X(OnPVPMatchSuccess) X(OnPVPRecvRecordData) X(OnPVPRecvNewSeason) \
    X(OnPVPRecvSelectHeroInfo) X(OnPVPShowHero) X(OnRecvPVPReady) X(OnMainCityWindowShow) X(OnCurrencyExchange) \
    X(OnMonthCardRefresh) X(OnGiftPackShop) X(OnRefreshAccumulate) X(OnAlterSummonerRET) X(OnAlterSummonerFrameRET) \
    X(OnExchangeRedRefresh) X(OnRefreshHelpItem) X(OnRefreshHelp) X(OnQuickIntoShop) X(OnGetActivityInstanceExpRET) \
    X(OnChangeMainTeam) X(OnUnpdateTeam) X(OnChangeMainTeamRet) X(OnChangeEditorTeamHero) X(OnSubmitEditorTeam) \
    X(OnExitEditor) X(OnEnterBattle) X(OnEditName) X(OnRefreshFollowPosInfo) X(OnChapterBoxInfoPushRet) \
    X(OnUpdateBuffUp)
// clang-format on

enum class MessageDefine : int {
    // Sets where the game's events begin: the first name in the list follows it, so Start is 2,
    // TransmitMod 3 and TransmitModEnd 4. That is just behind the framework's events 0 and 1, and
    // Start has the same number as MessageInternal::Length. The value is written by hand and
    // doesn't follow Length: with a third framework event, which would take number 2, it would
    // have to grow too, or the two ranges would overlap. It isn't in the list itself, so it has no
    // name, and EventName(1) returns "1".
    BeforeStart = 1,
#define X(name) name,
    ORVANE_EVENTS(X)
#undef X
};

/// The event's name, or its number when it has none.
std::string EventName(int id);

}  // namespace Orvane
