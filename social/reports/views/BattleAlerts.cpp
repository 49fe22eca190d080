/*
 * Fills two windows that belong to a battle report: one lists the troops of the players who
 * fought, the other lets the reader choose a player of one side. For the first, the report is
 * turned into a flat list of entries, and each entry becomes a row whose height is worked out
 * beforehand. The second keeps the choice to itself until it is confirmed, and then publishes the
 * uid through the controller's subject for that side.
 */
#include "social/reports/views/BattleAlerts.h"

#include "city/troops/views/SoldierCell.h"
#include "config/combat/ArmsTables.h"
#include "heroes/core/HeroCardInfo.h"
#include "player/config/DataConfigModel.h"
#include "social/mail/views/MailViews.h"
#include "social/reports/views/ReportRows.h"
#include "ui/ViewParts.h"
#include "ui/controls/TickBox.h"
#include "ui/items/ItemPresenter.h"
#include "ui/richtext/AsTyped.h"

namespace Mail {

namespace {

// A kind of troops.
class MailBattleReportDetailArmyCell : public UIItem {
public:
    // A kind of troops that the config doesn't know has its picture hidden, but its four numbers
    // are still shown.
    void Binding(const MailArmyInfoModel& army) {
        mSoldier->DetailFlag = true;
        mSoldier->SetActive(bool(ArmsConfig::GetDataById(army.ArmId)));
        if (const auto row = ArmsConfig::GetDataById(army.ArmId)) mSoldier->SetDataWhenUsedByInfoView(row);
        mTroops->SetText(CountText(army.Num));
        mDead->SetText(CountText(army.Dead));
        mKills->SetText(CountText(army.Kill));
        mWounded->SetText(CountText(army.Hurt));
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeArmy", mSoldier)("Troops/mLblNum", mTroops)("Losses/mLblDead", mDead);
        node("Kills/mLblKill", mKills)("Wounded/mLblHurt", mWounded);
    }

    Ref<SoldierCell> mSoldier;
    Ref<StyledText> mTroops, mDead, mKills, mWounded;
};

// A player with heroes and troops, or the note that some of the defender's dead were saved.
class MailBattleReportDetailCell : public UIItem {
public:
    // Must agree with the layout of the cell, as the list gets this height and doesn't measure the
    // row. A player with heroes and three kinds of troops takes 50 + 100 + 3 * 110 = 480, without
    // heroes 380; the note is 100 whatever else the entry holds. Traps added by WithForts count as
    // kinds of troops.
    static float HeightOf(const MailHelpReportModel& entry) {
        constexpr float note = 100, title = 50, heroes = 100, army = 110;
        if (entry.Type == EnumReportEntry::Protection) return note;
        return title + (entry.Heroes.empty() ? 0 : heroes) + army * static_cast<float>(entry.ArmyInfos.size());
    }

    // Each part is switched on or off explicitly, so nothing depends on what the cell showed
    // before. The note about saved dead has no name, heroes or troops: its title is still set, but
    // stays hidden with its part, and the empty lists leave no items to show.
    void Binding(const MailHelpReportModel& entry) {
        const bool isPlayer = entry.Type != EnumReportEntry::Protection;
        const bool hidesHeroes = Tuning().Switch.ItemSwitch.TowerDefence_HideHeroSwitch;
        mTitlePart->SetActive(isPlayer);
        mHeroes->SetActive(isPlayer && !hidesHeroes && !entry.Heroes.empty());
        mEndLine->SetActive(!isPlayer);
        // "Attacker", "Defender"
        mTitle->SetText(Lang::GetString(entry.Type == EnumReportEntry::Attacker ? 105559 : 105560));
        mPlayerName->SetText(AsTyped(entry.Name));
        ShowItems<ItemPresenter>(mHeroes, entry.Heroes, [](ItemPresenter& card, const MailHeroModel& hero) {
            card.SetContext(MailDataProvider::CreateHeroCardInfo(hero));
            card.SetContextScaleSize({90, 90});
        });
        ShowItems<MailBattleReportDetailArmyCell>(mArmies, entry.ArmyInfos);
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeTitle", mTitlePart)("mNodeTitle/mLblTitle", mTitle)("mNodeTitle/mLblPlayerName", mPlayerName);
        node("mNodeHero", mHeroes)("mNodeArmy", mArmies)("mNodeEnd", mEndLine);
    }

    Ref<Node> mTitlePart, mHeroes, mArmies, mEndLine;
    Ref<StyledText> mTitle, mPlayerName;
};

// Passes the name through the report's TextOfName, so callers hand it over as the report gives it.
MailHelpReportModel EntryOf(const MailBattleReportInfoModel& report, EnumReportEntry type, const std::string& name,
                            const std::vector<MailHeroModel>& heroes, const MailArmies& armies) {
    return {.Type = type, .Name = report.TextOfName(name), .Heroes = heroes, .ArmyInfos = armies};
}

// Takes the list by value on purpose: the traps are appended to a copy. Appending to the report's
// own list would add them again each time the window is opened.
MailArmies WithForts(MailArmies armies, const MailBattleReportInfoModel& report) {
    armies.insert(armies.end(), report.DefFortLost.begin(), report.DefFortLost.end());
    return armies;
}

}  // namespace

// ---- troops ----

void MailBattleReportDetailView::Open(const Ref<MailBattleReportInfoModel>& report) {
    OpenAlert<MailBattleReportDetailView>()->ShowView(EntriesOf(*report));
}

// Shows a single player. Whoever isn't in the attackers' list is labelled a defender, so a uid
// that is in neither list is too.
void MailBattleReportDetailView::Open(const Ref<MailBattleReportInfoModel>& report, const MailPlayerInfo& player) {
    // Sorting comes before the lookup, because the troops are copied out of the report below and
    // the copy keeps the order it finds.
    report->SortArmsList();
    const bool isAttacker = bool(report->Atk.UserList.GetMailPlayerInfo(player.Uid));
    const EnumReportEntry type = isAttacker ? EnumReportEntry::Attacker : EnumReportEntry::Defender;
    // Null when the report has no troops for this uid. The entry is then made with an empty list
    // and still shows the player's name and heroes.
    const MailArmies* known = report->TryGetArmyListByUid(player.Uid);
    MailArmies armies = known ? *known : MailArmies();
    // The lost traps belong to the main defender alone; players who helped him are shown without
    // them.
    if (player.Uid == report->Def.User.Uid) armies = WithForts(armies, *report);
    OpenAlert<MailBattleReportDetailView>()->ShowView({EntryOf(*report, type, player.Name, player.Heros, armies)});
}

// Lists the attacker, his helpers, the defender, his helpers, and last the note about saved dead.
// The report can't be const here, as its troops are sorted in place first.
std::vector<MailHelpReportModel> MailBattleReportDetailView::EntriesOf(MailBattleReportInfoModel& report) {
    using enum EnumReportEntry;
    report.SortArmsList();
    std::vector<MailHelpReportModel> entries;
    const auto addHelpers = [&](EnumReportEntry type, const MailBattleSide& side) {
        for (const MailHelpReportModel& helper : side.HelpReports)
            entries.push_back(EntryOf(report, type, helper.Name, helper.Heroes, helper.ArmyInfos));
    };
    const MailBattleSide &atk = report.Atk, &def = report.Def;
    // An attacker without troops in the report gets no entry, but his helpers are still listed.
    // The defender below has no such test and is listed even with nothing to show.
    if (!atk.Report.empty()) entries.push_back(EntryOf(report, Attacker, atk.User.Name, atk.Heroes, atk.Report));
    addHelpers(Attacker, atk);
    entries.push_back(EntryOf(report, Defender, report.NameOf(def), def.Heroes, WithForts(def.Report, report)));
    addHelpers(Defender, def);
    // Only the type is set: the cell and its height both branch on it before anything else
    // matters.
    if (report.DefProtectActivate) entries.push_back({.Type = Protection});
    return entries;
}

void MailBattleReportDetailView::OnBind(Binder& node) { node("Frame/mInfoList", mRows); }

// Rows differ in height, so each one is given its own, computed from the same entry that the cell
// will bind.
void MailBattleReportDetailView::ShowView(const std::vector<MailHelpReportModel>& entries) {
    RowList rows;
    for (const MailHelpReportModel& entry : entries)
        rows.Add<MailBattleReportDetailCell>(entry).Height(MailBattleReportDetailCell::HeightOf(entry));
    ShowRows(mRows, rows);
}

// ---- players ----

namespace {

// One player to choose from. The row doesn't know whether it is chosen: the view tells it through
// Show, and learns of a click through OnChooseCellClicked.
class MailBattleReportPlayerChooseCell : public UIItem {
public:
    Callback<> OnChooseCellClicked;

    void Show(const MailPlayerInfo& player, bool isSelected) {
        // Cells are reused: for a player without an own picture, version 0 brings back the common head.
        mPlayerHead->SetPlayerInfo(player.Uid, std::max(player.PicVer, 0));
        ShowProfession(mAgentIcon, player.Profession);
        mName->SetText(AsTyped(player.Name));
        mPower->SetText(Lang::GetString(Lang::PowerBefore) + CountText(player.Power));
        ShowTick(mTick, isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnChooseCellClicked(); });
        node("PlayerHead", mPlayerHead)("mSprAgent", mAgentIcon)("Texts/mLblName", mName);
        node("Texts/mLblPower", mPower)("mSprCheck", mTick);
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mAgentIcon, mTick;
    Ref<StyledText> mName, mPower;
};

}  // namespace

// The players, the current choice and the side must be set before ShowPlayers, whose rows compare
// themselves with mChosenUid. The current player starts ticked, so confirming at once publishes
// the same uid again.
void MailBattleReportPlayerChooseView::Open(const RefList<MailPlayerInfo>& players, const std::string& currentUid,
                                            int32_t side) {
    const auto view = OpenAlert<MailBattleReportPlayerChooseView>();
    view->mPlayers = players;
    view->mChosenUid = currentUid;
    view->mSide = side;
    view->ShowPlayers();
}

void MailBattleReportPlayerChooseView::OnBind(Binder& node) {
    node("Frame/mInfoList", mRows);
    node("Frame/Bottom/mBtnConfirm", &MailBattleReportPlayerChooseView::OnClickConfirm);
}

void MailBattleReportPlayerChooseView::ShowPlayers() {
    ShowRows<MailBattleReportPlayerChooseCell>(
        mRows, mPlayers, [this](MailBattleReportPlayerChooseCell& row, const Ref<MailPlayerInfo>& player) {
            // The choice is compared whenever a row is filled, not once when the list is made.
            // That is what lets a refresh move the tick.
            row.Show(*player, player->Uid == mChosenUid);
            // Set anew at each filling, since a reused row would otherwise still choose the player
            // it showed before.
            row.OnChooseCellClicked = {this, [this, player] {
                                           mChosenUid = player->Uid;
                                           // Fills the visible rows again, which removes the tick
                                           // from the old player and puts it on the new one.
                                           // Nothing outside the window hears of the click yet.
                                           mRows->RefreshDisplay();
                                       }};
        });
}

// Any side other than Attackers goes to the defenders' subject. The uid is published before the
// window closes, while the view still holds it.
void MailBattleReportPlayerChooseView::OnClickConfirm() {
    Subject<std::string>& chosen = mSide == MailDetailModel::Attackers
                                       ? Controller().MailBattleReportPlayerChooseAtkObserver
                                       : Controller().MailBattleReportPlayerChooseDefObserver;
    chosen.OnNext(mChosenUid);
    CloseAlert();
}

}  // namespace Mail
