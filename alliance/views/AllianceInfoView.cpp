// The home of the player's alliance, with its log.

#include "alliance/views/AllianceFunCell.h"
#include "alliance/views/AllianceResourceNode.h"
#include "alliance/views/AllianceViewParts.h"
#include "app/specs/GameHelpSpec.h"
#include "progression/tutorial/GuideProvider.h"
#include "social/chat/ChatSystem.h"
#include "ui/richtext/AsTyped.h"
#include "ui/richtext/CutText.h"

namespace {

// ---- an entry of the log ----

class AllianceEventCell : public UIItem {
public:
    Callback<> OnTeaserClicked;  // if set, the entry is shortened, and a tap calls this instead of its own action

    // The log's rows and the two fixed cells share this method. Whether the text is cut depends on
    // OnTeaserClicked at the moment of the call, so the callback has to be set before the entry is
    // bound; setting it later leaves the full text in place until the next Binding.
    void Binding(const Ref<AllianceEventInfo>& info) {
        constexpr size_t teaserLength = 46;
        mEvent = info;
        const std::string& text = info->DisplayContent;
        mContent->SetText(OnTeaserClicked ? CutAfter(text, teaserLength) : text);
        mTime->SetActive(info->EventType != EnumAllianceEvent::Notice);  // its time isn't known
        // The division drops the fraction, so 1700000000999 ms becomes 1700000000 s, and the age
        // below is compared in seconds. An entry younger than ONE_DAY goes through the shorter HM
        // format, one exactly that old already through the other. A timestamp slightly ahead of
        // the clock gives a negative age and counts as young.
        const int64_t seconds = info->EventTimeMilisecond / 1000;
        const DateTime time = TimeHelper::Timestamp2LocalDateTime(static_cast<double>(seconds));
        mTime->SetText(TimeHelper::GetWorldTimestampInSec() - seconds < TimeHelper::ONE_DAY
                           ? TimeHelper::GetGameSampleTimeHMString(time)
                           : TimeHelper::GetGameSampleTimeString(time));
        Alliances::ShowIcon(mIcon, info->Icon());
    }

private:
    void OnBind(Binder& node) override {
        node("m_icon", mIcon)("m_moveNode/m_contentTxt", mContent)("m_moveNode/m_timeTxt", mTime);
        node("", [this] {
            // The teaser's callback comes first and returns, so a shortened entry doesn't run the
            // event's own action. The other path dereferences mEvent, so Binding must have run
            // before a tap.
            if (OnTeaserClicked) return OnTeaserClicked();
            mEvent->OnClickCallback();
        });
    }

    Ref<AllianceEventInfo> mEvent;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mContent, mTime;
};

// ---- the page ----

class AllianceInfoView : public UIActionBarBaseView {
public:
    // The alliance is stored first because UpdateView and ShowApplications dereference it, both in
    // this call and later as subscribers.
    void ShowView(const Ref<AllianceModel>& alliance, bool needGuide) {
        mAlliance = alliance;
        UpdateView();
        MessageBroker::Receive<MsgAllianceUpdate>({this, &AllianceInfoView::UpdateView}).AddTo(Disposables());
        // This follows the count itself, so the badge can change without a refresh of the whole
        // page. UpdateView sets the badge too, since the right to approve applicants may have
        // changed with the alliance.
        Alliances::Mine().ApplyCount.Subscribe({this, &AllianceInfoView::ShowApplications}).AddTo(Disposables());
        if (needGuide)
            Alliances::TeachOnce("has_join_alliance_", Section_Index_Enum::Section_Beginner_Alliancefirstjoin);
    }

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX); }
    void OnCLickedHelpItem() override { GameHelpSpec::ShowFAQSection(45210); }

    void OnBind(Binder& node) override {
        node("topNode/Top/m_allianceIcon", mFlag)("topNode/Top/InfoNode", mFacts);
        node("topNode/Top/InfoNode/leader/Label", mLeaderTitle)("topNode/Top/InfoNode/leader/Value", mLeader);
        node("topNode/Top/InfoNode/member/Value", mMembers);
        node("topNode/Top/InfoNode/power/Label", mPowerTitle)("topNode/Top/InfoNode/power/Value", mPower);
        node("topNode/Top/InfoNode/language/Label", mLanguageTitle)("topNode/Top/InfoNode/language/Value", mLanguage);
        node("topNode/LivenessNode", mLively, &Alliances::ExplainLively)("topNode/AllianceResourceNode", mStocks);
        node("m_funList", mMenu)("m_funList/Viewport/Content/Teaser", mTeaser);
        node("m_funList/Viewport/Content/Cells", mFunctions)("bottomNode", mBottom);
        node("bottomNode/mailBtn", &AllianceInfoView::OnClickMailBtn)("bottomNode/mailBtn/Badge", mNotices);
        node("bottomNode/memberBtn", &AllianceInfoView::OnClickMemberBtn)("bottomNode/memberBtn/Badge", mApplications);
        node("bottomNode/inviteBtn", [] {
            if (!Alliances::IsRefusedAwayFromHome()) Alliances::System().ShowAllianceInviteView();
        });
        node("bottomNode/manageBtn", [] {  // an alliance from another server can be left there, too
            if (!IsRefusedOnOtherServers()) Alliances::System().ShowAllianceManagerView();
        });
        node("mEventListNode", mLog)("mEventListNode/mFirstCell", mFirstEvent)("mEventListNode/mEventList", mEvents);
        node("mEventListNode/mBtnHideEventList", [this] { ShowAllianceEventListView(false); });
    }

    void OnInitializeComponent() override {
        AllianceSystem& system = Alliances::System();
        const bool isMigrated = Me().IsInForeverMigrationAlliance();
        const Ptr<ChatSystem> chat = Systems().Chat();
        // The badge is tied to the unread count only if the notice channel exists and the player
        // is neither migrated nor on another server. In the other cases nothing here feeds
        // mNotices.
        if (chat->Channel.AllianceNotifyChannel && !isMigrated && !Alliances::IsCrossServer())
            chat->Channel.AllianceNotifyChannel->ListenedUnreadCount
                .Subscribe({mNotices, &UIRedPointDigital::SetDigital})
                .AddTo(Disposables());
        Alliances::MirrorRowsForArabic(mFacts);
        // Rankings and the chat look members up in the saved list.
        if (!isMigrated)
            system.MemberCtrl.RequestAllMemberList(system.MemberCtrl.GetOwnAllianceID(), nullptr, /*save=*/true);

        // Only the teaser gets a callback. It must be there before UpdateView binds the cell, or
        // the menu would show the uncut text and a tap would start the event's own action.
        mTeaser->OnTeaserClicked = {this, [this] { ShowAllianceEventListView(true); }};
        ShowRows<AllianceEventCell>(mEvents, system.Events.EventList);
        mEvents->onTableViewEndDrag.AddListener({this, &AllianceInfoView::OnLogDragged});
        // The argument is the time from which to go on. There is no entry to start from yet, so it
        // is 0, as in OnLogDragged while the list is empty.
        system.Events.RequestAllianceEvents(0);
    }

    // Refreshes the whole page from mAlliance, on opening and at each MsgAllianceUpdate.
    // Everything here must therefore bear being repeated.
    void UpdateView() {
        const AllianceModel& alliance = *mAlliance;
        // An alliance named Wolves with the tag WLV gives "Wolves (WLV)". The title and the
        // leader's name go through AsTyped because they hold names, unlike the labels from Lang.
        ActionProvider->SetTitle(AsTyped(Format("{0} ({1})", alliance.Name, alliance.Abbr)));
        mStocks->ShowView(mAlliance);
        Alliances::ShowIcon(mFlag, alliance.GetAllianceIcon());
        // The label and the value are separate texts, so the label's argument is left empty and
        // the name goes into mLeader. The power below is split in the same way.
        mLeaderTitle->SetText(Lang::GetString(Lang::Leader, ""));
        mLeader->SetText(AsTyped(alliance.LearderName));
        mMembers->SetText(Alliances::MemberCount(alliance));
        mPowerTitle->SetText(Lang::GetString(Lang::PowerOf, ""));
        mPower->SetText(NumberText(alliance.Fightpower, "N0"));
        mLanguageTitle->SetText(Lang::GetString(Lang::Language) + ":");
        mLanguage->SetText(Alliances::LanguageName(alliance));
        mLively->SetActive(Alliances::IsLively(alliance));
        // Both cells show the same default event: the teaser shortened within the menu,
        // mFirstEvent in full above the log. Only the callback set in OnInitializeComponent makes
        // the difference.
        for (const auto& cell : {mTeaser, mFirstEvent}) cell->Binding(Alliances::System().Events.DefaultEventInfo);
        ShowMenu();
        ShowApplications();
    }

    void ShowMenu() {
        using enum FunCellType;
        // The order here is the order handed to ShowItems. The list is built anew at each
        // UpdateView, so a change of Friend.Switch shows at the next update of the alliance.
        std::vector<AllianceFuncCellData> cells = {
            {"115190", "allianceWar", "allianceFun_4", Type_AllianceWarView},  // "War"
            {"115206", "allianceShop", "", Type_AllianceShopView},             // "Alliance Shop"
            {"1153011", "AllianceTerritory", "", Type_AllianceTerritoryView},  // "Territory"
            {"allianceboss_title", "icon_allianceBOSS", "allianceFun_5", Type_AllianceBOSS},
            {"251083", "allianceHelp_2", "allianceFun_1", Type_AllianceHelpView},  // "Alliance Help"
            {"251059", "allianceGift", "", Type_AllianceGift},                     // "Alliance Gifts"
            {"alliance_science_text", "allianceScience", "", Type_AllianceScienceView},
            {"alliance_task_title", "allianceTask", "", Type_AllianceTask},
            {"alliance_ranking_title", "allianceRanking", "", Type_AllianceInternalRanking},
        };
        if (Alliances::System().Friend.Switch)
            cells.push_back({"friend_alliance_title", "allianceFriend", "", Type_AllianceFriend});
        ShowItems<AllianceFunCell>(mFunctions, cells);
    }

    void ShowApplications() {
        // Members who may not approve applicants get 0 instead of the real count, so the badge
        // doesn't call them to something they can't do.
        mApplications->SetDigital(Alliances::May(EnumAllianceAuthority::ApproveJoin) ? mAlliance->ApplyCount.Value()
                                                                                     : 0);
    }

    // The log and the menu exclude each other, and the bottom buttons go with the menu. While the
    // log is open, mBtnHideEventList is what brings both back.
    void ShowAllianceEventListView(bool display) {
        mLog->SetActive(display);
        mMenu->SetActive(!display);
        mBottom->SetActive(!display);
    }

    void OnLogDragged() {
        // Both ends of the list request older entries, as new ones arrive by themselves. A mouse wheel can't pull it
        // beyond its end.
        constexpr float pulledDown = -50, endInView = 0;
        // A drag that ends in the middle of the list asks for nothing. A list short enough to have
        // its end in view passes this test after any drag.
        if (!mEvents->IsContentTop(pulledDown) && !mEvents->IsContentBottom(endInView)) return;
        AllianceEventDataProvider& log = Alliances::System().Events;
        // The time of the last entry tells the server where to go on. It is passed in milliseconds
        // as stored, not in the seconds that the cells work with.
        log.RequestAllianceEvents(log.EventList.IsEmpty() ? 0 : log.EventList.Items().back()->EventTimeMilisecond);
    }

    void OnClickMailBtn() {
        if (Alliances::IsRefusedAwayFromHome()) return;
        ChatSystem& chat = *Systems().Chat();
        // Without a context for the notice channel the tap does nothing.
        if (Ref<Chat::ChatContext> notices = chat.Channel.GetAllianceNotifyChannelContext()) chat.ShowChatPage(notices);
    }

    void OnClickMemberBtn() {
        if (IsRefusedOnOtherServers()) return;
        const bool isMigrated = Me().IsInForeverMigrationAlliance();
        // A migrated player's alliance is looked up with its OServerId, turned into text. For
        // others the server id stays empty.
        Alliances::System().ShowAllianceMemberListView(AllianceMemberCtrl::GetOwnAllianceID(),
                                                       isMigrated ? std::to_string(Alliances::Mine().OServerId) : "");
    }

    Ref<AllianceModel> mAlliance;
    Ref<AdvancedImage> mFlag;
    Ref<StyledText> mLeaderTitle, mLeader, mMembers, mPowerTitle, mPower, mLanguageTitle, mLanguage;
    Ref<Node> mFacts, mLively, mMenu, mFunctions, mBottom, mLog;
    Ref<AllianceResourceNode> mStocks;
    Ref<AllianceEventCell> mTeaser, mFirstEvent;
    Ref<TableView> mEvents;
    Ref<UIRedPointDigital> mNotices, mApplications;
};

}  // namespace

// An empty UId means that the player has no alliance. His own page opens on other servers too,
// while the search for an alliance is refused there.
void AllianceSystem::ShowAllianceListIfNoAlliance(bool needGuide) {
    if (!AllianceMgr.MyAlliance->UId.empty()) return ShowAllianceInfoView(AllianceMgr.MyAlliance, needGuide);
    if (!IsRefusedOnOtherServers()) ShowAllianceSearchView();
}

// Always his own: ShowAllianceDetailsView shows others.
void AllianceSystem::ShowAllianceInfoView(const Ref<AllianceModel>& alliance, bool needGuide) {
    // OpenView creates the page and ShowView then fills it. Until ShowView has run, mAlliance is
    // unset, so the two calls belong together.
    Alliances::OpenView<AllianceInfoView>()->ShowView(alliance, needGuide);
}

bool AllianceSystem::IsAllianceInfoViewOpen() {
    return UIManager::ActionBarViewMgr().GetActionBarView<AllianceInfoView>() != nullptr;
}
