#include "social/reports/views/MailBattleReportView.h"

#include <algorithm>

#include "activities/battles/ladder/LadderBuffInfoModel.h"
#include "airforce/core/AirplaneInfo.h"
#include "airforce/views/AirplaneInfoViews.h"
#include "alliance/cooperation/AllianceScienceDataProvider.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/combat/ArmsTables.h"
#include "config/general/PresentationTables.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroCardInfo.h"
#include "player/config/DataConfigModel.h"
#include "social/mail/views/MailContentItems.h"
#include "social/mail/views/MailViews.h"
#include "social/reports/views/BattlePlayers.h"
#include "social/reports/views/ReportItems.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "worldmap/TileType.h"

namespace Mail {

namespace {

using enum EnumMailType;
using enum EnumReportSection;

std::string ResultText(bool isWon) { return Lang::GetString(isWon ? 105117 : 105118); }  // "Victory", "Defeat"

// ---- sections ----

// Whether the feature that the section shows is switched off.
bool IsHidden(EnumReportSection section) {
    const ItemSwitchModel& switches = Tuning().Switch.ItemSwitch;
    switch (section) {
        case PrisonerHero:
        case HeroEffect:
        case HeroAwakeSkillEffect:
        case HeroTalentEffect:
        case CommandEffect:
        case ProfessionEffect: return switches.TowerDefence_HideHeroSwitch;
        case AirforceEffect: return switches.TowerDefence_HideAirforceSwitch;
        case RobotEffect: return switches.TowerDefence_HideRobotSwitch;
        default: return false;
    }
}

EnumReportSection SectionOf(EnumMailEffectType type) {
    using enum EnumMailEffectType;
    switch (type) {
        case HERO_OFFICE: return CommandEffect;
        case AIRFORCE: return AirforceEffect;
        case SCIENCE: return ScienceEffect;
        case HEIGHTEN: return HeightenEffect;
        case ROBOT: return RobotEffect;
        case PROFESSION: return ProfessionEffect;
        case FLAG: return FlagEffect;
        case FOUR_KINGDOMS: return FourKingdomsEffect;
        case HERO_SPECIALIZE: return HeroTalentEffect;
        case TROOP_DESIGN: return WeaponEffect;
        case BIGBOOK: return BigBookEffect;
        default: return OtherEffect;
    }
}

std::vector<EnumMailMenuItemType> MenuOf(const MailBattleReportInfoModel& report) {
    using enum EnumMailMenuItemType;
    switch (report.Type) {
        case MAIL_LADDER:
        case MAIL_WORLD_ARENA_BATTLE: return {Detail};
        case MAIL_PEAK_BATTLE: return {Share, Detail};
        case MAIL_BIG_SMASH:
        case MAIL_NATION_WAR: return {Save, Detail, Delete};  // the chat can't share these
        default: break;
    }
    if (report.CheckMail) return {Detail};
    return {Save, Share, Detail, Delete};
}

// ---- small parts ----

// A streak of victories that this battle has made longer or ended.
class MailBattleReportStreakItem : public UIItem {
public:
    void SetData(const MailBattleReportInfoModel& report) {
        mScore->SetText(Lang::GetString(138118, report.WarStreak->Score));  // "Your score in the war: {0}"
        mStreaks->SetText(StreakText(report, *report.WarStreak));
    }

private:
    static std::string StreakText(const MailBattleReportInfoModel& report, const CkfWarInfo& streak) {
        // "Your row of {0} {0:victory|victories} has ended."
        if (!report.IsWon()) return streak.WinNum >= 1 ? Lang::GetString(138120, streak.WinNum) : "";
        if (!report.IsAtk) return Lang::GetString(138154);  // "You have held your ground."
        std::string text;
        // "{0} {0:victory|victories} in a row: {1:N0} {1:point|points}"
        if (streak.WinNum >= 1) text = Lang::GetString(138119, streak.WinNum, streak.AddScore);
        // The opponent's row, which has ended, in the same words.
        if (streak.EndNum >= 1) text += "\n" + Lang::GetString(138119, streak.EndNum, streak.EndScore);
        return text;
    }

    void OnBind(Binder& node) override { node("NodeContent/mLblDesc1", mScore)("NodeContent/mLblDesc2", mStreaks); }
    Ref<StyledText> mScore, mStreaks;
};

class MailBattleReportPrisonerHeroCell : public UIItem {
public:
    void SetData(const std::vector<MailHeroModel>& heroes, const std::string& text) {
        mText->SetText(text);
        ShowItems<ItemPresenter>(mHeroes, heroes, [](ItemPresenter& card, const MailHeroModel& hero) {
            card.SetContext(MailDataProvider::CreateHeroCardInfo(hero));
            card.SetContextScaleSize({80, 80});
        });
    }

private:
    void OnBind(Binder& node) override { node("mLblText", mText)("mNodeHero", mHeroes); }
    Ref<StyledText> mText;
    Ref<Node> mHeroes;
};

// A picture that says more when it is pressed: a skill of troops, an alliance's weapon.
class ReportIconItem : public UIItem {
public:
    Callback<> OnClicked;
    void SetIcon(std::string_view icon) { mIcon->SetHotImageId(std::string(icon)); }
    void SetDetail(const std::string& text) {
        mDetail = text;
        mDetailButton->SetActive(true);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprIcon", mIcon, [this] { OnClicked(); });
        node("mBtnDetail", mDetailButton, [this] { GameHelpSpec::ShowHelpTips(mDetail); });
    }
    std::string mDetail;
    Ref<UIHotImage> mIcon;
    Ref<Node> mDetailButton;
};

void AddTrainings(MailBattleReportEffectItem& panel, bool isLeft, const std::vector<int32_t>& skills) {
    const Ptr<Node> things = panel.Things(isLeft);
    for (const int32_t id : skills) {
        const auto row = Special_Train_SkillConfig::GetDataById(id);
        if (!row) continue;
        const auto icon = panel.AddSubitemToNode<ReportIconItem>(things);
        icon->SetIcon(row->Icon);
        icon->OnClicked = [row] {
            if (const std::string name = TrainingName(row->Id); !name.empty() && !row->Icon.empty())
                UIManager::CreateSimpleCardAlert(name, TrainingDescription(row->Id), std::string(row->Icon),
                                                 /*hideCardBG=*/true);
        };
    }
}

void AddWeapons(MailBattleReportEffectItem& panel, bool isLeft, const MailBattleSide& side) {
    const bool hasNone = side.WeaponBuff.empty() && side.WeaponDebuff.empty();
    const Ptr<Node> things = panel.Things(isLeft, hasNone ? Lang::GetString("report_none") : "");
    for (const auto* effects : {&side.WeaponBuff, &side.WeaponDebuff})
        for (const Ref<AllianceScienceModel>& weapon : *effects) {
            if (!weapon->Config) continue;
            const auto icon = panel.AddSubitemToNode<ReportIconItem>(things);
            icon->SetIcon(weapon->Config->Icon);
            icon->OnClicked = [weapon] { AllianceWeaponInfoView::Open(weapon); };
        }
}

void AddHeroes(MailBattleReportEffectItem& panel, bool isLeft, const std::vector<MailHeroModel>* heroes) {
    const Ptr<Node> things = panel.Things(isLeft, heroes ? "" : Lang::GetString("report_none"));
    for (const MailHeroModel& hero : heroes ? *heroes : std::vector<MailHeroModel>()) {
        const auto card = panel.AddSubitemToNode<ItemPresenter>(things);
        card->SetContext(MailDataProvider::CreateHeroCardInfo(hero));
        card->SetContextScaleSize({80, 80});
    }
}

}  // namespace

// ---- the window ----

void MailBattleReportView::Open(const Ref<MailBattleReportInfoModel>& report) {
    UIManager::CreateActionBarView<MailBattleReportView>()->ShowView(report);
}

void MailBattleReportView::OpenWorldArena(const std::map<int32_t, Ref<MailBattleReportInfoModel>>& reports,
                                          int32_t curScore, int32_t addScore, bool isAtk, bool win) {
    UIManager::CreateActionBarView<MailBattleReportView>()->ShowWorldArenaMailView({reports, isAtk, win}, curScore,
                                                                                   addScore);
}

void MailBattleReportView::OnCreateProvider() { SetActionBar(EProviderType::NORMAL_BACK_HELP); }

void MailBattleReportView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString("mail_detail")); }

void MailBattleReportView::OnBind(Binder& node) {
    node("NodeTitle/mLblMailTitle", mTitle)("NodeTitle/mLblMailTime", mTime)("mTopTab", mTabs);
    const std::string content = "mScrollView/Viewport/Content/";
    node(content + "mSprPoster", mPoster)(content + "mSprPoster/wroldareanNode", mArenaNode);
    node(content + "mSprPoster/wroldareanNode/wroldarean_scrore_Lb", mArenaScore);
    node(content + "mLblFailText", mFailNote)(content + "mLblLoseTimesText", mLossCount);
    for (const Section section : EnumValues<Section>()) node(content + "mNode" + EnumText(section), mSections[section]);
    node("mBottomMenu", mBottomMenu);
}

void MailBattleReportView::OnInitializeComponent() {
    MailDataController& mails = Controller();
    mails.MailRefreshObserver.Subscribe({this, &MailBattleReportView::RefreshSaveButton}).AddTo(Disposables());
    mails.MailDeleteObserver.Subscribe({this, [this] { Close(); }}).AddTo(Disposables());
    mails.MailBattleReportPlayerChooseAtkObserver
        .Subscribe({this, [this](const std::string& uid) { ChoosePlayer(/*isAttacker=*/true, uid); }})
        .AddTo(Disposables());
    mails.MailBattleReportPlayerChooseDefObserver
        .Subscribe({this, [this](const std::string& uid) { ChoosePlayer(/*isAttacker=*/false, uid); }})
        .AddTo(Disposables());
    mTabs->SetActive(false);
    mArenaNode->SetActive(false);
}

void MailBattleReportView::ShowView(const Ref<MailBattleReportInfoModel>& report) {
    mReport = report;
    mAttackerUid = report->Atk.User.Uid;
    mDefenderUid = report->Def.User.Uid;
    FindPlayers();
    if (IsOfArena(report->Type)) SetActionBar(EProviderType::NORMAL_BACK);
    RefreshMenu();
    RefreshTitle();
    RefreshSections();
}

void MailBattleReportView::ShowWorldArenaMailView(ArenaMatch match, int32_t curScore, int32_t addScore) {
    // The change is shown only if the player has defended.
    const std::string change = match.IsAtk ? "" : (match.IsWon ? "-" : "+") + std::to_string(addScore);
    mArenaScore->SetText(Format("{0} <color=\"#1EC73EFF\">{1}</color>", curScore, change));
    mArena = std::move(match);
    mTabs->SetActive(true);
    mArenaNode->SetActive(true);
    std::vector<std::string> titles;
    while (titles.size() < mArena->Reports.size()) titles.push_back(Lang::GetString("report_round", titles.size() + 1));
    mTabs->InitTabs(titles);
    const auto showRound = [this](int32_t tab) {
        const auto found = mArena->Reports.find(tab);
        if (found != mArena->Reports.end() && found->second) ShowView(found->second);
    };
    mTabs->onTabChanged.AddListener({this, showRound});
    mTabs->Select(0, /*force=*/true);
}

void MailBattleReportView::FindPlayers() {
    const MailBattleReportInfoModel& report = *mReport;
    const Ref<MailPlayerInfo> attacker = report.Atk.UserList.GetMailPlayerInfo(mAttackerUid),
                              defender = report.Def.UserList.GetMailPlayerInfo(mDefenderUid);
    mLeftPlayer = report.IsAtk ? attacker : defender;
    mRightPlayer = report.IsAtk ? defender : attacker;
}

void MailBattleReportView::ChoosePlayer(bool isAttacker, const std::string& uid) {
    if (!mReport) return;
    const MailBattleReportInfoModel& report = *mReport;
    std::string& current = isAttacker ? mAttackerUid : mDefenderUid;
    // The choice may be for another report, which was opened over this one.
    if (uid == current || !(isAttacker ? report.Atk : report.Def).UserList.GetMailPlayerInfo(uid)) return;
    current = uid;
    FindPlayers();
    ShowComparison();
    ShowEffects();
    HideEmptySections();
}

// ---- title and menu ----

void MailBattleReportView::RefreshTitle() {
    const MailBattleReportInfoModel& report = *mReport;
    mTitle->SetText(TitleText());
    mPoster->SetHotImageId(std::string(Icon_CnConfig::GetSpriteName(PosterName())));
    const int64_t local = TimeHelper::Utc2LocalTimeByDaylightOffset(report.CreateTime);
    mTime->SetText(TimeHelper::GetGameSampleTimeHHMMSSString(static_cast<double>(local)));
    const std::string note = NoteText();
    mFailNote->SetActive(!note.empty());
    mFailNote->SetText(note);
    mLossCount->SetActive(!report.IsBigLoss && report.LoseTimes >= 1);
    // "Defeats in a row: {0}"
    mLossCount->SetText(Lang::GetString("164276_duderuri", report.LoseTimes));
}

std::string MailBattleReportView::NoteText() const {
    if (mReport->IsBigLoss) return Lang::GetString(105535);  // "All of your troops were lost. Nobody came back..."
    // "The defender's stores were shielded: nothing..."
    return mReport->IsResourceShieldState ? Lang::GetString(103765) : "";
}

std::string MailBattleReportView::TitleText() const {
    using enum EnumMailBattleType;
    const MailBattleReportInfoModel& report = *mReport;
    const bool isWon = report.IsWon();
    // "Flag"
    if (report.BattleType == TOY_SOLDIER_HQ || report.BattleType == NATIONA_WAR)
        return Lang::GetString(report.BattleType == NATIONA_WAR ? "strongest_country_58" : "toy_soldier_hq") +
               Lang::GetString("single_colon") + ResultText(isWon);
    // "The attack was won", "The attack was lost"
    if (report.IsSharePeakReport) return Lang::GetString(isWon ? "share_report_1" : "share_report_2");
    if (mArena) return ResultText(mArena->HasReaderWon());
    return IsOfArena(report.Type) ? ResultText(isWon) : report.CellTitle;
}

std::string MailBattleReportView::PosterName() const {
    using enum EnumMailBattleType;
    const MailBattleReportInfoModel& report = *mReport;
    constexpr EnumMailBattleType fromTheAir[] = {PVP, MINE, CITY, CAMP, TERRITORY, SUPER_WEAPON};
    const bool isWon = mArena ? mArena->HasReaderWon() : report.IsWon();
    if (!mArena && std::ranges::count(fromTheAir, report.BattleType))
        return isWon ? "Mail_gongcheng_succeedd_airplane" : "Mail_gongcheng_failed_airplane";
    return isWon ? "Mail_gongcheng_succeed" : "Mail_gongcheng_Failure";
}

void MailBattleReportView::RefreshMenu() {
    using enum EnumMailMenuItemType;
    const MailBattleReportInfoModel& report = *mReport;
    const std::vector<EnumMailMenuItemType> entries = MenuOf(report);
    const RefList<MailMenuItem> items = ShowItems<MailMenuItem>(
        mBottomMenu, entries,
        [this](MailMenuItem& item, EnumMailMenuItemType type) { item.RefreshItem(type, mReport); });
    mSaveItem = entries.front() == Save ? items.front() : nullptr;
    RefreshSaveButton();
}

void MailBattleReportView::RefreshSaveButton() {
    if (mSaveItem) mSaveItem->RefreshSaveState();
}

// ---- sections ----

Ptr<Node> MailBattleReportView::Cleared(Section section) {
    RemoveSubitemsFromNode(mSections[section]);
    return mSections[section];
}

void MailBattleReportView::HideEmptySections() {
    for (const auto& [section, node] : mSections) node->SetActive(!ItemsOf(node).empty() && !IsHidden(section));
}

void MailBattleReportView::RefreshSections() {
    const Ref<MailBattleReportInfoModel>& report = mReport;
    for (const auto& [section, node] : mSections) RemoveSubitemsFromNode(node);
    if (report->AllianceSuperWeaponInfo)
        AddSubitemToNode<MailDetectSuperWeaponItem>(mSections[SuperWeapon])
            ->SetSuperWeapon(*report->AllianceSuperWeaponInfo);
    if (report->WarStreak) AddSubitemToNode<MailBattleReportStreakItem>(mSections[StreakInfo])->SetData(*report);
    if (!report->IsBigLoss) {
        AddSubitemToNode<MailBattleReportPlayerInfoItem>(mSections[PlayerInfo])->SetData(report);
        ShowRewards();
        ShowLadderBuffs();
        ShowPrisoners();
        if (report->Atk.UserList.Users.size() + report->Def.UserList.Users.size() > 2) ShowComparison();
        ShowEffects();
    }
    HideEmptySections();
}

void MailBattleReportView::ShowRewards() {
    using enum EnumMailBattleType;
    MailBattleReportInfoModel& report = *mReport;
    if (report.BattleType == TERRITORY || report.BattleType == SUPER_WEAPON || report.Rewards.empty()) return;
    const Ptr<Node> section = mSections[Reward];
    // "Plundered from you"
    AddSubitemToNode<MailContentTitleItem>(section)->SetTitle(Lang::GetString(report.IsAtk ? Lang::Rewards : 105544));
    for (const Ref<MailRewardModel>& reward : report.Rewards) {
        // Outside the mailbox, an attacker's loot may come with a minus.
        if (report.IsAtk && report.CheckMail && report.Type == MAIL_BATTLE_REPORT) reward->SetValueAbs();
        reward->SetIsAtk(report.IsAtk);
    }
    const auto show = [&](MailDetectRewardPreviewCell& row, const Ref<MailRewardModel>& reward) {
        row.SetData(*reward, report.ForcedPlunder);
    };
    AddRows<MailDetectRewardPreviewCell>(*this, section, report.Rewards, show);
}

void MailBattleReportView::ShowLadderBuffs() {
    const MailBattleReportInfoModel& report = *mReport;
    if (report.ListLadderBuffs.empty() && report.DictLadderHeroBuffs.IsEmpty()) return;
    const Ptr<Node> section = mSections[LadderBuff];
    AddSubitemToNode<MailContentTitleItem>(section)->SetTitle(Lang::GetString("ladder_buff_title"));
    int32_t index = 0;
    const auto add = [&](const std::string& name, const auto& value) {
        const auto row = AddSubitemToNode<MailDetectEffectCell>(section);
        row->SetData(name, value);
        row->SetIndex(index);
        ++index;
    };
    for (const Ref<LadderBuffInfoModel>& buff : report.ListLadderBuffs)
        add(Lang::GetString(buff->Config.Name), buff->Enum);
    for (const auto& [key, value] : report.DictLadderHeroBuffs) add(Lang::GetString("skillname_" + key), value);
}

// The heroes of the side that has lost.
void MailBattleReportView::ShowPrisoners() {
    const MailBattleReportInfoModel& report = *mReport;
    const std::vector<MailHeroModel>& heroes = report.Side(!report.IsWon()).PrisonerHeroes;
    if (heroes.empty()) return;
    AddSubitemToNode<MailBattleReportPrisonerHeroCell>(mSections[PrisonerHero])
        ->SetData(heroes, Lang::GetString(report.IsWon() ? "capture_hero_success" : "be_capture_hero_success"));
}

void MailBattleReportView::ShowComparison() {
    AddSubitemToNode<MailBattleReportPlayerComparisonItem>(Cleared(PlayerComparison))
        ->SetData(mReport, mLeftPlayer, mRightPlayer);
}

// ---- bonuses ----

Ref<MailBattleReportEffectItem> MailBattleReportView::AddPanel(Section section, const std::string& title) {
    const auto panel = AddSubitemToNode<MailBattleReportEffectItem>(Cleared(section));
    panel->SetTitle(title);
    return panel;
}

void MailBattleReportView::ShowEffects() {
    using enum EnumMailEffectType;
    ShowHeroEffects();
    ShowAwakenedSkills();
    for (const EnumMailEffectType type : {HERO_SPECIALIZE, AIRFORCE, SCIENCE, HEIGHTEN, TROOP_DESIGN, HERO_OFFICE,
                                          ROBOT, PROFESSION, FLAG, FOUR_KINGDOMS, BIGBOOK, OTHER})
        ShowCommonEffects(type);
    ShowTraining();
    ShowAllianceScience();
}

void MailBattleReportView::ShowHeroEffects() {
    const MailBattleReportInfoModel& report = *mReport;
    if (report.Atk.User.Name == Raiders) return;
    const auto panel = AddPanel(HeroEffect, Lang::GetString("report_heroes"));
    if (report.Type == MAIL_LADDER || report.BattleType == EnumMailBattleType::NPC_COMING)
        ShowHeroesOfSides(*panel);
    else
        ShowHeroesOfPlayers(*panel);
}

// The reports of the ladder and of visitors tell of heroes by sides, all others by players.
void MailBattleReportView::ShowHeroesOfSides(MailBattleReportEffectItem& panel) {
    const MailBattleReportInfoModel& report = *mReport;
    const bool areVisitors = report.BattleType == EnumMailBattleType::NPC_COMING;
    const auto place = areVisitors ? EnumTileType::NpcComing : EnumTileType::City;
    SkillEffects attackers = report.GetHeroEffectLadder(report.Atk, place);
    const SkillEffects defenders = report.GetHeroEffectLadder(report.Def, place);
    // The skills in the report itself are the attacker's.
    for (const auto& [type, value] : report.DictHeroSkillEffect)
        if (!attackers.Has(type)) attackers.Set(type, value);
    AddHeroes(panel, /*isLeft=*/true, &report.Side(/*isReaders=*/true).Heroes);
    AddHeroes(panel, /*isLeft=*/false, &report.Side(/*isReaders=*/false).Heroes);
    panel.ShowRows(report.IsAtk ? CompareSkills(&attackers, &defenders) : CompareSkills(&defenders, &attackers));
}

void MailBattleReportView::ShowHeroesOfPlayers(MailBattleReportEffectItem& panel) {
    const MailPlayerInfo *left = mLeftPlayer.Raw(), *right = mRightPlayer.Raw();
    AddHeroes(panel, /*isLeft=*/true, left ? &left->Heros : nullptr);
    AddHeroes(panel, /*isLeft=*/false, right ? &right->Heros : nullptr);
    panel.ShowRows(
        CompareSkills(left ? &left->DictHeroSkillEffect : nullptr, right ? &right->DictHeroSkillEffect : nullptr));
}

void MailBattleReportView::ShowAwakenedSkills() {
    const MailPlayerInfo *left = mLeftPlayer.Raw(), *right = mRightPlayer.Raw();
    const ComparedRows awake =
        CompareSkills(left ? &left->AwakeSkillEffect : nullptr, right ? &right->AwakeSkillEffect : nullptr);
    Cleared(HeroAwakeSkillEffect);
    // "Awakened Skills"
    if (!awake.empty()) AddPanel(HeroAwakeSkillEffect, Lang::GetString("awake_27"))->ShowRows(awake);
}

void MailBattleReportView::ShowCommonEffects(EnumMailEffectType type) {
    const EffectValues *left = EffectsOf(type, /*isLeft=*/true), *right = EffectsOf(type, /*isLeft=*/false);
    Cleared(SectionOf(type));
    const bool hasAny = (left && !left->IsEmpty()) || (right && !right->IsEmpty());
    if (!hasAny) return;
    const ComparedRows rows = CompareEffects(type, left, right, *mReport);
    const bool hasPlane =
        type == EnumMailEffectType::AIRFORCE && (PlaneOf(/*isLeft=*/true) >= 0 || PlaneOf(/*isLeft=*/false) >= 0);
    if (rows.empty() && !hasPlane) return;
    const auto panel = AddPanel(SectionOf(type), MailTypeDefines::GetMailEffectTitle(type));
    panel->ShowRows(rows);
    if (hasPlane) ShowPlanes(*panel);
}

// The ladder's reports tell of planes by sides, all others by players.
const EffectValues* MailBattleReportView::EffectsOf(EnumMailEffectType type, bool isLeft) const {
    if (type == EnumMailEffectType::AIRFORCE && mReport->Type == MAIL_LADDER)
        return &mReport->Side(isLeft).AirforceEquipEffect;
    const Ref<MailPlayerInfo>& player = PlayerOf(isLeft);
    return player ? player->EffectsOf(type) : nullptr;
}

int32_t MailBattleReportView::PlaneOf(bool isLeft) const {
    if (mReport->Type == MAIL_LADDER) return mReport->Side(isLeft).PlaneId;
    const Ref<MailPlayerInfo>& player = PlayerOf(isLeft);
    return player && player->AirplaneInfo ? player->AirplaneInfo->Config.ID : -1;
}

void MailBattleReportView::ShowPlanes(MailBattleReportEffectItem& panel) {
    for (const bool isLeft : {true, false}) {
        const Ref<MailPlayerInfo>& player = PlayerOf(isLeft);
        const Ref<::AirplaneInfo> plane = player ? player->AirplaneInfo : nullptr;
        const Ptr<Node> things = panel.Things(isLeft);
        if (PlaneOf(isLeft) < 0) continue;
        const auto icon = panel.AddSubitemToNode<ReportIconItem>(things);
        icon->SetIcon("airplane_" + std::to_string(PlaneOf(isLeft)));
        icon->SetDetail(Lang::GetString("battle_report_airplane_detail"));
        if (plane) icon->OnClicked = [plane] { OtherAirplaneInfoView::Open(plane); };
    }
}

void MailBattleReportView::ShowTraining() {
    const MailBattleReportInfoModel& report = *mReport;
    const auto skillsOf = [&](const std::string& uid) {
        return GetSpecialTrainSkillList(report.TryGetArmyListByUid(uid));
    };
    const std::vector<int32_t> attackers = skillsOf(mAttackerUid), defenders = skillsOf(mDefenderUid);
    Cleared(TroopEffect);
    if (attackers.empty() && defenders.empty()) return;
    const auto panel = AddPanel(TroopEffect, Lang::GetString("report_training"));
    const auto &left = report.IsAtk ? attackers : defenders, &right = report.IsAtk ? defenders : attackers;
    AddTrainings(*panel, /*isLeft=*/true, left);
    AddTrainings(*panel, /*isLeft=*/false, right);
    panel->ShowRows(CompareTraining(left, right));
}

void MailBattleReportView::ShowAllianceScience() {
    const MailBattleReportInfoModel& report = *mReport;
    const auto hasWeaponEffects = [](const MailBattleSide& side) {
        return !side.WeaponBuff.empty() || !side.WeaponDebuff.empty();
    };
    Cleared(AllianceScienceEffect);
    if (!hasWeaponEffects(report.Atk) && !hasWeaponEffects(report.Def)) return;
    const auto panel = AddPanel(AllianceScienceEffect, Lang::GetString("report_weapons"));
    AddWeapons(*panel, /*isLeft=*/true, report.Side(/*isReaders=*/true));
    AddWeapons(*panel, /*isLeft=*/false, report.Side(/*isReaders=*/false));
}

}  // namespace Mail
