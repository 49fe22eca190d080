// The members of an alliance, rank by rank; for its officers also those who apply.

#include "alliance/views/AllianceViewParts.h"
#include "alliance/views/members/AllianceInfoMemberCell.h"
#include "engine/text/Parse.h"
#include "player/controllers/SearchDataProvider.h"
#include "ui/richtext/AsTyped.h"

namespace {

// The heading of a rank.
class AllianceInfoMemberItem : public UIItem {
public:
    Callback<> OnClickItem;

    void Binding(const AllianceInfoMemberItemData& group) {
        mTitle->SetText(AsTyped(group.RankName));
        // Count is not the size of MemberList: for applicants it is the total, while the list
        // holds just those loaded so far.
        mCount->SetText(std::to_string(group.Count));
        mOwnMark->SetActive(std::ranges::any_of(group.MemberList, &AllianceMemberModel::IsSelf));
        Alliances::ShowIcon(mRankIcon, AllianceMemberCtrl::GetRankIcon(group.Rank));
        Alliances::TurnArrow(mArrow, group.IsExpand);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnClickItem(); });
        node("m_rankIcon", mRankIcon)("m_titleTxt", mTitle)("m_numSpr/Own", mOwnMark)("m_numTxt", mCount);
        node("m_arrow", mArrow);
    }

    Ref<AdvancedImage> mRankIcon;
    Ref<StyledText> mTitle, mCount;
    Ref<Node> mArrow, mOwnMark;
};

class AllianceInfoMemberView : public UIActionBarBaseView {
public:
    void SetMemberView(const std::string& allianceId, const std::string& serverId) {
        // Set before the request, since OnMembers compares every list that arrives with this id.
        mAllianceId = allianceId;
        // The help, which the first bar has, is about ranks in his own alliance.
        if (!Members().IsOwnAlliance(allianceId))
            SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(115027));  // "Members"
        // Subscribed before the request, so that its result can't be missed. The list arrives
        // through this event, as the request itself gets no onResponse.
        Members()
            .OnRefreshAllianceMemberInfo.Subscribe({this, &AllianceInfoMemberView::OnMembers})
            .AddTo(Disposables());
        // An alliance whose server isn't known has "0" as its server.
        Members().RequestAllMemberList(allianceId, /*onResponse=*/nullptr, NumberOrZero(serverId) ? serverId : "",
                                       {this, [this] { mBusy->SetActive(false); }});
    }

private:
    static AllianceMemberCtrl& Members() { return Alliances::System().MemberCtrl; }

    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(115027));  // "Members"
    }
    void OnCLickedHelpItem() override { Alliances::System().ShowAllianceAuthorityView(); }
    void OnBind(Binder& node) override { node("m_content", mMembers)("m_busy_indicator", mBusy); }

    void OnInitializeComponent() override {
        Alliances::Mine()
            .ApplyCount.ObserveChange()
            .Subscribe({this, &AllianceInfoMemberView::RequestApplyData})
            .AddTo(Disposables());
        const auto loadMore = [this] {
            // Applicants are the group that loads in parts, and they stand last, so the end of the
            // table is the place to ask for more. For a list without them RequestApplyData does
            // nothing.
            if (mMembers->IsContentBottom(0)) RequestApplyData();
        };
        mMembers->onTableViewEndDrag.AddListener({this, loadMore});
    }

    // The saved list stays: this page may show another alliance, and lie over one whose rows need that list.
    void OnUnloaded() override {
        // The alliance system may be gone when the page is unloaded, and Members() is reached
        // through it.
        if (Systems().Alliance()) Members().ForgetApplications();
        UIActionBarBaseView::OnUnloaded();
    }

    void OnMembers(const Ref<AllianceMemberListData>& list) {
        // The event belongs to the shared controller and can also bring the members of another
        // alliance, which another page asked for.
        if (list->AllianceId != mAllianceId) return;
        auto groups = Members().GetMemberViewTableDataList(*list);
        // Keeps open what he has opened when a new list arrives. Groups are matched by position:
        // if 5 were shown and 6 come, the first 5 keep their state and the sixth its own default.
        // On the first list mGroups is empty and nothing is copied.
        for (size_t i = 0; i < std::min(groups.size(), mGroups.size()); ++i) groups[i].IsExpand = mGroups[i].IsExpand;
        mGroups = std::move(groups);
        // Shows at once the applicants that the controller already holds. The request after it
        // brings newer ones and ends in UpdateApplyInfo again.
        UpdateApplyInfo();
        RequestApplyData();
    }

    // Relies on the applicants' group being the last one. The check for an empty list protects
    // back() before the first members have arrived.
    bool ShowsApplicants() const { return !mGroups.empty() && mGroups.back().Rank == AllianceApplicantRank; }

    void RequestApplyData() {
        if (ShowsApplicants()) Members().RequestApplyList({this, &AllianceInfoMemberView::UpdateApplyInfo});
    }

    void UpdateApplyInfo() {
        if (ShowsApplicants()) {
            AllianceInfoMemberItemData& applicants = mGroups.back();
            applicants.Count = Members().TotalApplyCount;
            // The list is built anew from the controller's whole ApplyDataList, so without
            // clearing it a second call would show the applicants twice.
            applicants.MemberList.clear();
            for (const Ref<SearchResultPlayer>& player : Members().ApplyDataList)
                applicants.MemberList.push_back(AllianceMemberModel::FromSearchResult(*player));
        }
        // Runs without applicants too, because OnMembers leaves the drawing of its new groups to
        // this method.
        ShowGroups();
    }

    void ShowGroups() {
        const auto open = [](const Ref<AllianceMemberModel>& member) {
            Alliances::System().ShowAllianceManagerFunView(member);
        };
        RowList rows;
        for (size_t i = 0; i < mGroups.size(); ++i) {
            const AllianceInfoMemberItemData& group = mGroups[i];
            // The group is copied for the heading, while the click carries just the index, so that
            // ToggleGroup changes the entry in mGroups and not the copy.
            rows.Add<AllianceInfoMemberItem>([this, i, group](AllianceInfoMemberItem& heading) {
                heading.Binding(group);
                heading.OnClickItem = {this, [this, i] { ToggleGroup(i); }};
            });
            // A closed group adds its heading and no players. The leader's group is centred, as he
            // stands alone in his row.
            if (group.IsExpand)
                AllianceInviteCell::AddRows(rows, group.MemberList,
                                            {.OnClicked = open, .IsCentered = group.Rank == AllianceLeaderRank});
        }
        ShowRows(mMembers, rows);
    }

    void ToggleGroup(size_t index) {
        AllianceInfoMemberItemData& group = mGroups.at(index);
        // The state is kept in mGroups and not in the heading, since ShowGroups replaces the rows.
        // OnMembers carries it over to the next list.
        group.IsExpand = !group.IsExpand;
        ShowGroups();
    }

    std::string mAllianceId;
    std::vector<AllianceInfoMemberItemData> mGroups;
    Ref<TableView> mMembers;
    Ref<Node> mBusy;
};

}  // namespace

void AllianceSystem::ShowAllianceMemberListView(const std::string& allianceId, const std::string& serverId) {
    Alliances::OpenView<AllianceInfoMemberView>()->SetMemberView(allianceId, serverId);
}
