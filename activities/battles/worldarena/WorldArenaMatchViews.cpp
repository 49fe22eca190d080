/*
 * Shows how a match ended, a rise in rank and the list of past battles. The result alert puts the
 * attacker on the left, the defender on the right and a row for each round below; when it is
 * destroyed, it posts OnResultSeen to the activity. The rank alert draws the old and the new rank
 * and lights a glow shortly after. The report list is requested from the activity and drawn in the
 * callback. A tap on a row requests that report's details and opens the mail view with what
 * PkMailProvider then holds.
 */
#include "activities/battles/worldarena/WorldArenaMatchViews.h"

#include "activities/battles/worldarena/ActivityWorldArena.h"
#include "activities/framework/ActivitySystem.h"
#include "city/troops/formations/FormationSources.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "social/mail/MailSystem.h"
#include "social/mail/views/MailListCell.h"
#include "ui/ViewParts.h"
#include "ui/controls/ResultPicture.h"
#include "ui/items/ItemPresenter.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace WorldArena {

// ---- a match ----

namespace {

// A round: a team of each.
class WorldArenaResultCell : public UIItem {
public:
    // Only the attacker's Win is read: it picks the picture and grays the cards of the losing
    // side, so exactly one side is gray whatever the defender's own flag says.
    void SetData(const WorldArenaTeamModel& attacker, const WorldArenaTeamModel& defender) {
        mResult->SetHotImageId(WorldArenaResultView::GetResultIcon(attacker.Win));
        ShowTeam(mAttackPower, mAttackers, attacker, !attacker.Win);
        ShowTeam(mDefencePower, mDefenders, defender, attacker.Win);
    }

private:
    void OnBind(Binder& node) override {
        node("SprVictory", mResult)("Attack/lblAttackPower", mAttackPower)("Attack/ContentAttack", mAttackers);
        node("Deffend/lblDeffendPower", mDefencePower)("Deffend/ContentDeffend", mDefenders);
    }
    void ShowTeam(const Ref<StyledText>& power, const Ref<Node>& place, const WorldArenaTeamModel& team, bool hasLost) {
        constexpr Vector2 cardSize{56, 56};
        // Only live servers may tell a power below 0.
        power->SetText(Format("{0:N0}", std::max<int64_t>(team.FormationInfo->Power, 0)));
        // The power is set before this return, so it is still shown when the game hides heroes.
        if (Formations::HidesHeroes()) return;  // the player's teams have none either
        ShowItems<ItemPresenter>(place, team.FormationInfo->HeroCardInfos, [&](ItemPresenter& card, const auto& hero) {
            card.SetContext(hero);
            card.SetContextScaleSize(cardSize);
            card.SetClickActive(false);
            card.SetGray(hasLost);
        });
    }

    Ref<UIHotImage> mResult;
    Ref<StyledText> mAttackPower, mDefencePower;
    Ref<Node> mAttackers, mDefenders;
};

}  // namespace

void WorldArenaResultView::Open(const WorldArenaBattleModel& battleModel) {
    OpenAlert<WorldArenaResultView>()->SetData(battleModel);
}

std::string WorldArenaResultView::GetResultIcon(bool win) { return ResultPicture(win); }

void WorldArenaResultView::OnBind(Binder& node) {
    node("Result/SprVictory", mResult)("Result/lblTotalScore", mTotalScore);
    // Each pair of nodes fills a vector of two, whose positions are the values of Place: 0 for the
    // attacker, 1 for the defender. ShowSide relies on that order.
    node("Head/Side{0}/lblServer", mServers, 2)("Head/Side{0}/PlayerHead", mHeads, 2);
    node("Head/Side{0}/lblName", mNames, 2)("Head/Side{0}/lblScore", mScores, 2)("mRounds", mRounds);
}

void WorldArenaResultView::OnDestroy() {
    UIAlertBody::OnDestroy();
    // In the next frame, as the event's page may be closing, too: then nothing is requested.
    if (const Ref<ActivityWorldArena> activity = GetActivity<ActivityWorldArena>())
        Timer::Post({activity, &ActivityWorldArena::OnResultSeen});
}

void WorldArenaResultView::SetData(const WorldArenaBattleModel& battle) {
    const PersionModel &attacker = battle.Attack, &defender = battle.Deffend;
    // A loss already carries its minus sign, so a sign is added to gains alone: 12 becomes "+12",
    // -8 stays "-8" and 0 stays "0".
    const std::string change = (attacker.ChangeScore >= 1 ? "+" : "") + std::to_string(attacker.ChangeScore);
    // The counts are the attacker's, so the picture is his result, too. Equal counts such as 1:1
    // don't count as a win.
    mResult->SetHotImageId(GetResultIcon(battle.WinNum > battle.LoseNum));
    mTotalScore->SetText(Format("{0}:{1}", battle.WinNum, battle.LoseNum));
    // The attacker's text has his score before the match and the change, for example "1200 +12".
    // The defender gets just his score before the match.
    ShowSide(Left, attacker, Format("{0} {1}", attacker.PreScore, change));
    ShowSide(Right, defender, std::to_string(defender.PreScore));
    // Teams are paired by their position in the two lists. The shorter list sets the number of
    // rows, so with 3 teams against 2 the third has no opponent and gets no row.
    for (size_t i = 0; i < std::min(attacker.TeamModels.size(), defender.TeamModels.size()); ++i)
        AddSubitemToNode<WorldArenaResultCell>(mRounds)->SetData(*attacker.TeamModels[i], *defender.TeamModels[i]);
}

void WorldArenaResultView::ShowSide(Place place, const PersionModel& player, const std::string& score) {
    mServers[place]->SetText(Format("#{0}", player.Sid));
    mHeads[place]->SetPlayerInfo(player.Uuid, player.PicVer);
    mNames[place]->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(player.Abbr, player.Name)));
    mScores[place]->SetText(score);
}

// ---- a new rank ----

void WorldArenaRankUpgradeView::Open(int32_t preRank, int32_t curRank) {
    constexpr double secondsUntilItShines = 0.5;
    const auto body = OpenAlert<WorldArenaRankUpgradeView>();
    // The rank is part of the picture's key: rank 3 uses "worldarena_rank_3". Icon 0 is the old
    // rank, icon 1 the new one.
    body->mIcons[0]->SetHotImageId(Format("worldarena_rank_{0}", preRank));
    body->mIcons[1]->SetHotImageId(Format("worldarena_rank_{0}", curRank));
    body->mDescription->SetText(Lang::GetString("worldarena_6", preRank, curRank));  // "You have risen from rank..."
    // The lambda holds only a raw pointer to the view, so the timer must not outlast it. That is
    // why it is added to the view's Disposables.
    Timer::After(secondsUntilItShines, {body, [view = body.Raw()] { view->mGlow->SetActive(true); }})
        .AddTo(body->Disposables());
}

void WorldArenaRankUpgradeView::OnBind(Binder& node) {
    node("Desc", mDescription)("Ranks/IconRank{0}", mIcons, 2);
    node("Ranks/IconRank2/E_WorldArenaRankUpgrade", mGlow);
}

// ---- reports ----

namespace {

class WorldArenaPkMailListCell : public UIItem {
public:
    void Binding(const Ref<WorldArenaPkMailListModel>& data) {
        // Kept for OnClick, which needs the report's id and its two flags after the row is drawn.
        mModel = data;
        const std::string target = AsTyped(data->TargetName);
        // "Victory", "Defeat"
        mTitle->SetText(Lang::GetString(data->HasWon() ? 105117 : 105118) + "  " + data->Result);
        // The attacker is named first: "you" comes before the opponent if he attacked, and after
        // him if he was attacked.
        mOpponents->SetText(data->IsAtk ? Lang::GetString(Lang::Versus, Lang::GetString(Lang::You), target)
                                        : Lang::GetString(Lang::Versus, target, Lang::GetString(Lang::You)));
        mTime->SetText(Mail::MailListCell::GetTimeString(data->ReportTime));
    }

private:
    void OnBind(Binder& node) override {
        node("", &WorldArenaPkMailListCell::OnClick)("Texts/mLblMailName", mTitle);
        node("Texts/mLblMailDesc", mOpponents)("mLblTime", mTime);
    }
    void OnClick() {
        // The report is captured here, not read from mModel when the answer comes, as Binding may
        // have given this row another report by then.
        const auto open = [report = mModel] {
            // The provider keeps the details of one report at a time, so they are read inside the
            // callback and not when the row is pressed.
            const WorldArenaPkMailProvider& reports = GetActivity<ActivityWorldArena>()->PkMailProvider;
            Systems().Mail()->ShowWorldArenaMailReadView(reports.CurCheckPkMailDetailDic, reports.CurArenaScore,
                                                         reports.AddArenaScore, report->IsAtk, report->Win);
        };
        GetActivity<ActivityWorldArena>()->GetBattleReportDetailByIdCmd(mModel->ReportId, open);
    }

    Ref<WorldArenaPkMailListModel> mModel;
    Ref<StyledText> mTitle, mOpponents, mTime;
};

}  // namespace

void WorldArenaPkMailListView::Open() { UIManager::CreateActionBarView<WorldArenaPkMailListView>(); }

void WorldArenaPkMailListView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(105519));  // "Battle Reports"
}

void WorldArenaPkMailListView::OnBind(Binder& node) { node("mInfoList", mReports)("mLblNoMail", mNoReports); }

void WorldArenaPkMailListView::OnInitializeComponent() {
    // The list is drawn when the callback runs. Until then the view has no rows of its own to
    // show.
    GetActivity<ActivityWorldArena>()->GetBattleReportListCmd({this, &WorldArenaPkMailListView::RefreshView});
}

void WorldArenaPkMailListView::RefreshView() {
    const auto& reports = GetActivity<ActivityWorldArena>()->PkMailProvider.PkMailListModels;
    // The note about having no reports is switched both ways, so it also disappears when a later
    // call finds some.
    mNoReports->SetActive(reports.empty());
    ShowRows<WorldArenaPkMailListCell>(mReports, reports);
}

}  // namespace WorldArena
