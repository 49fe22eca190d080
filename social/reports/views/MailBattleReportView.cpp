/*
 * Runs the window of a battle report: title, poster, menu, and a node for each section that is
 * filled from the report. ShowView takes a report, starts with both leaders as the chosen players
 * and refreshes everything; in an arena match each tab calls it again with the report of its
 * round. Choosing another player rebuilds only the comparison and the bonuses, using the two
 * players that FindPlayers keeps for left and right. Sections are filled first and hidden last,
 * according to whether they hold any items.
 */
#include "social/reports/views/MailBattleReportView.h"

#include <algorithm>

#include "activities/battles/ladder/LadderBuffInfoModel.h"
#include "alliance/cooperation/AllianceScienceDataProvider.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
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

namespace Mail {

namespace {

using enum EnumMailType;
using enum EnumReportSection;

std::string ResultText(bool isWon) { return Lang::GetString(isWon ? 105117 : 105118); }  // "Victory", "Defeat"

// Whether the feature that the section shows is switched off.
bool IsHidden(EnumReportSection section) {
    const ItemSwitchModel& switches = Tuning().Switch.ItemSwitch;
    // The switches decide only whether a section is seen: it is still filled, and
    // HideEmptySections hides it afterwards. The first six sections hang on one switch.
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

// Save must come first wherever it is offered, because RefreshMenu looks for it only at the front.
// No list may be empty for the same reason.
std::vector<EnumMailMenuItemType> MenuOf(const MailBattleReportInfoModel& report) {
    using enum EnumMailMenuItemType;
    // The type is looked at before CheckMail, so that flag matters only for types without a case
    // here.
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

// A streak of victories that this battle has made longer or ended.
class MailBattleReportStreakItem : public UIItem {
public:
    // The report must have a WarStreak; RefreshSections adds the item only then.
    void SetData(const MailBattleReportInfoModel& report) {
        mScore->SetText(Lang::GetString(138118, report.WarStreak->Score));  // "Your score in the war: {0:N0}"
        mStreaks->SetText(StreakText(report, *report.WarStreak));
    }

private:
    static std::string StreakText(const MailBattleReportInfoModel& report, const CkfWarInfo& streak) {
        // "Your row of {0} {0:victory|victories} has ended."
        if (!report.IsWon()) return streak.WinNum >= 1 ? Lang::GetString(138120, streak.WinNum) : "";
        // A defender's victory ends here, so the rows of victories below are told to a winning
        // attacker only. With WinNum 3 and EndNum 2 that attacker reads two lines, first the own
        // row of 3 and then the opponent's ended row of 2.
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

}  // namespace

// ---- the window ----

void MailBattleReportView::Open(const Ref<MailBattleReportInfoModel>& report) {
    UIManager::CreateActionBarView<MailBattleReportView>()->ShowView(report);
}

// The keys of the map are the numbers of the tabs, counted from 0. Three rounds need the keys 0, 1
// and 2, since the tabs are made from the map's size and a round is found by its tab.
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
    // The path is built from the section's own text, so a new or renamed value of the enum needs a
    // node of the matching name. The loop also gives each section its entry in mSections, on which
    // the later lookups rely.
    for (const Section section : EnumValues<Section>()) node(content + "mNode" + EnumText(section), mSections[section]);
    node("mBottomMenu", mBottomMenu);
}

void MailBattleReportView::OnInitializeComponent() {
    MailDataController& mails = Controller();
    mails.MailRefreshObserver.Subscribe({this, &MailBattleReportView::RefreshSaveButton}).AddTo(Disposables());
    mails.MailDeleteObserver.Subscribe({this, [this] { Close(); }}).AddTo(Disposables());
    // The choice is announced to all who listen, with the attacker and the defender apart.
    // ChoosePlayer decides whether it concerns this window.
    mails.MailBattleReportPlayerChooseAtkObserver
        .Subscribe({this, [this](const std::string& uid) { ChoosePlayer(/*isAttacker=*/true, uid); }})
        .AddTo(Disposables());
    mails.MailBattleReportPlayerChooseDefObserver
        .Subscribe({this, [this](const std::string& uid) { ChoosePlayer(/*isAttacker=*/false, uid); }})
        .AddTo(Disposables());
    // Tabs and score belong to arena matches; ShowWorldArenaMailView switches them on again.
    mTabs->SetActive(false);
    mArenaNode->SetActive(false);
}

void MailBattleReportView::ShowView(const Ref<MailBattleReportInfoModel>& report) {
    mReport = report;
    // Each call goes back to the leaders, so a player chosen in one round isn't carried over to
    // the next. The uids must be set before FindPlayers, and the players found before the sections
    // are filled.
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
    // With a score of 1200 and a change of 15, a defender sees -15 if IsWon is set and +15 if not:
    // it tells here of the attacker's victory. An attacker sees just 1200, with nothing between
    // the colour tags.
    mArenaScore->SetText(Format("{0} <color=\"#1EC73EFF\">{1}</color>", curScore, change));
    // Must come before the first tab is selected, since showing a round reads mArena for the tabs,
    // the title and the poster. It also empties match, so the text above has to be made earlier.
    mArena = std::move(match);
    mTabs->SetActive(true);
    mArenaNode->SetActive(true);
    std::vector<std::string> titles;
    while (titles.size() < mArena->Reports.size()) titles.push_back(Lang::GetString("report_round", titles.size() + 1));
    mTabs->InitTabs(titles);
    const auto showRound = [this](int32_t tab) {
        // A round that is missing or null leaves the window as it was.
        const auto found = mArena->Reports.find(tab);
        if (found != mArena->Reports.end() && found->second) ShowView(found->second);
    };
    mTabs->onTabChanged.AddListener({this, showRound});
    // This fills the window: the listener, which has to be added before, calls ShowView for the
    // first round. Nothing else in this method does.
    mTabs->Select(0, /*force=*/true);
}

// Turns attacker and defender into left and right. If the reader defended, the defender becomes
// the left player. Either one is null if the uid isn't in the list of its side, and those who read
// them have to check.
void MailBattleReportView::FindPlayers() {
    const MailBattleReportInfoModel& report = *mReport;
    const Ref<MailPlayerInfo> attacker = report.Atk.UserList.GetMailPlayerInfo(mAttackerUid),
                              defender = report.Def.UserList.GetMailPlayerInfo(mDefenderUid);
    mLeftPlayer = report.IsAtk ? attacker : defender;
    mRightPlayer = report.IsAtk ? defender : attacker;
}

void MailBattleReportView::ChoosePlayer(bool isAttacker, const std::string& uid) {
    // The observers are subscribed before ShowView has set a report, so a choice can come too
    // early.
    if (!mReport) return;
    const MailBattleReportInfoModel& report = *mReport;
    // A reference, so that the assignment below changes the member itself and the next FindPlayers
    // uses it.
    std::string& current = isAttacker ? mAttackerUid : mDefenderUid;
    // The choice may be for another report, which was opened over this one.
    if (uid == current || !(isAttacker ? report.Atk : report.Def).UserList.GetMailPlayerInfo(uid)) return;
    current = uid;
    FindPlayers();
    ShowComparison();
    ShowEffects();
    // Has to follow the rebuilding: with other players a section may have become empty, or a
    // hidden one may have got a panel.
    HideEmptySections();
}

// ---- title and menu ----

void MailBattleReportView::RefreshTitle() {
    const MailBattleReportInfoModel& report = *mReport;
    mTitle->SetText(TitleText());
    mPoster->SetHotImageId(std::string(Icon_CnConfig::GetSpriteName(PosterName())));
    // The time of the report is in UTC and is turned into local time before it is written out.
    const int64_t local = TimeHelper::Utc2LocalTimeByDaylightOffset(report.CreateTime);
    mTime->SetText(TimeHelper::GetGameSampleTimeHHMMSSString(static_cast<double>(local)));
    const std::string note = NoteText();
    mFailNote->SetActive(!note.empty());
    mFailNote->SetText(note);
    // A big loss has its own note and hides the count. Otherwise a single defeat is enough to show
    // it.
    mLossCount->SetActive(!report.IsBigLoss && report.LoseTimes >= 1);
    // "Defeats in a row: {0}"
    mLossCount->SetText(Lang::GetString("164276_duderuri", report.LoseTimes));
}

std::string MailBattleReportView::NoteText() const {
    // The heavier news wins: after a big loss the shield isn't mentioned, even if both flags are
    // set.
    if (mReport->IsBigLoss) return Lang::GetString(105535);  // "All of your troops were lost. Nobody came back..."
    // "The defender's stores were shielded: nothing..."
    return mReport->IsResourceShieldState ? Lang::GetString(103765) : "";
}

std::string MailBattleReportView::TitleText() const {
    using enum EnumMailBattleType;
    const MailBattleReportInfoModel& report = *mReport;
    const bool isWon = report.IsWon();
    // The first case that fits decides, so the order matters. These two kinds of battle keep their
    // own names in front of the result, and a shared peak report speaks of the attack even in a
    // window with an arena match.
    if (report.BattleType == TOY_SOLDIER_HQ)
        return Lang::Labelled(Lang::GetString("toy_soldier_hq"), ResultText(isWon));
    if (report.BattleType == NATIONA_WAR)
        return Lang::Labelled(Lang::GetString("strongest_country_58"), ResultText(isWon));  // "Flag"
    // "The attack was won", "The attack was lost"
    if (report.IsSharePeakReport) return Lang::GetString(isWon ? "share_report_1" : "share_report_2");
    // In a match the title gives the result of the whole match, so it stays the same from tab to
    // tab.
    if (mArena) return ResultText(mArena->HasReaderWon());
    return IsOfArena(report.Type) ? ResultText(isWon) : report.CellTitle;
}

std::string MailBattleReportView::PosterName() const {
    using enum EnumMailBattleType;
    const MailBattleReportInfoModel& report = *mReport;
    constexpr EnumMailBattleType fromTheAir[] = {PVP, MINE, CITY, CAMP, TERRITORY, SUPER_WEAPON};
    const bool isWon = mArena ? mArena->HasReaderWon() : report.IsWon();
    // Battles of the listed kinds get the pictures with an airplane. An arena match never does,
    // whatever the kind of its rounds.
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
    // Null when the menu has no Save. RefreshMenu runs again for each report, so the old item must
    // not be kept after its menu is gone.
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
    // A section is seen only if it holds an item and its feature isn't switched off, so those who
    // fill the sections needn't hide anything themselves.
    for (const auto& [section, node] : mSections) node->SetActive(!ItemsOf(node).empty() && !IsHidden(section));
}

void MailBattleReportView::RefreshSections() {
    const Ref<MailBattleReportInfoModel>& report = mReport;
    // Needed for the tabs of a match, which bring report after report into the same window.
    // Without it the items of the earlier round would stay in those sections that don't empty
    // themselves.
    for (const auto& [section, node] : mSections) RemoveSubitemsFromNode(node);
    if (report->AllianceSuperWeaponInfo)
        AddSubitemToNode<MailDetectSuperWeaponItem>(mSections[SuperWeapon])
            ->SetSuperWeapon(*report->AllianceSuperWeaponInfo);
    if (report->WarStreak) AddSubitemToNode<MailBattleReportStreakItem>(mSections[StreakInfo])->SetData(*report);
    // After a big loss only the super weapon and the streak can appear; the note under the title
    // tells the rest.
    if (!report->IsBigLoss) {
        AddSubitemToNode<MailBattleReportPlayerInfoItem>(mSections[PlayerInfo])->SetData(report);
        ShowRewards();
        ShowLadderBuffs();
        ShowPrisoners();
        // With one player on each side the leaders' cards already show everybody. From the third
        // player on, for example two against one, there is a choice to make and the comparison is
        // added.
        if (report->Atk.UserList.Users.size() + report->Def.UserList.Users.size() > 2) ShowComparison();
        ShowEffects();
    }
    HideEmptySections();
}

void MailBattleReportView::ShowRewards() {
    using enum EnumMailBattleType;
    // Not const, because the loop below changes the rewards of the report itself before the rows
    // are made from them.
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
    // Counts on through both lists: after three buffs with the indices 0 to 2, the first hero buff
    // gets 3.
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
    // Side(true) is the reader's. After a victory the argument is false, which gives the
    // opponent's heroes; after a defeat it gives the reader's own, and the text changes with it.
    const std::vector<MailHeroModel>& heroes = report.Side(!report.IsWon()).PrisonerHeroes;
    if (heroes.empty()) return;
    AddSubitemToNode<MailBattleReportPrisonerHeroCell>(mSections[PrisonerHero])
        ->SetData(heroes, Lang::GetString(report.IsWon() ? "capture_hero_success" : "be_capture_hero_success"));
}

void MailBattleReportView::ShowComparison() {
    // Always a fresh item in an emptied section, so no state of the earlier pair is left. Both
    // players go along as they are, even when one is null.
    AddSubitemToNode<MailBattleReportPlayerComparisonItem>(Cleared(PlayerComparison))
        ->SetData(mReport, mLeftPlayer, mRightPlayer);
}

}  // namespace Mail
