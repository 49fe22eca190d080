// A ranking of the alliance's most active members, today and this week.

#include "alliance/views/AllianceViewParts.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/ranks/RankListTableView.h"
#include "player/ranks/RankSystem.h"

namespace {

// Each tab's list is fetched when it is first shown and then kept in mRankings, so going back to a
// tab that has loaded costs no request. The lists live as long as the view or until the day
// changes.
class AllianceInternalRankingView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("alliance_ranking_title"));
    }
    void OnBind(Binder& node) override { node("mTopTab", mTabs)("mInfoList", mRanks); }

    // Also loads the members, as a tap on a row opens that member's panel.
    void OnInitializeComponent() override {
        Alliances::System().MemberCtrl.RequestAllMemberList(AllianceMemberCtrl::GetOwnAllianceID(), nullptr,
                                                            /*save=*/true);
        mTabs->InitTabs({Lang::GetString("alliance_ranking_daily"), Lang::GetString("alliance_ranking_weekly")});
        mTabs->onTabChanged.AddListener({this, &AllianceInternalRankingView::ShowRanking});
        ShowRanking(0);
        const auto beginDay = [this] {
            // Both lists are dropped, but only the selected tab is asked for again. The other one
            // loads when it is tapped, as its slot is null.
            for (Ref<RankListModel>& ranking : mRankings) ranking = nullptr;
            ShowRanking(mTabs->SelectedIndex());
        };
        const auto soon = [this, beginDay] { Timer::After(2, {this, beginDay}).AddTo(Disposables()); };
        User().Tomorrow.ObserveChange().Subscribe({this, soon}).AddTo(Disposables());  // the server may be late
    }

    void ShowRanking(int32_t tab) {
        if (mRankings[tab]) return mRanks->SetRankData(mRankings[tab]);
        // The reply may come after a change of tab. It is stored under the tab it was asked for,
        // but shown only if that tab is still selected: a daily reply that arrives while tab 1 is
        // open fills slot 0 and leaves the table alone.
        auto onRanking = [this, tab](const Ref<RankListModel>& ranking) {
            mRankings[tab] = ranking;
            if (mTabs->SelectedIndex() == tab) mRanks->SetRankData(ranking);
        };
        const auto type =
            tab == 0 ? EnumRankType::AllianceDailyActiveRanking : EnumRankType::AllianceWeeklyActiveRanking;
        Systems().Rank()->DataProvider->RequestDetailRanking(type, {this, onRanking});
    }

    Ref<RankListModel> mRankings[2];
    Ref<StyledTabView> mTabs;
    Ref<RankListTableView> mRanks;
};

}  // namespace

void AllianceSystem::ShowAllianceInternalRankingView() { Alliances::OpenView<AllianceInternalRankingView>(); }
