/*
 * Shows the friends' page and, when the mentors are switched on, a second page beside it under
 * tabs. The friends' page first shows the counts it already has, then asks for the full data, and
 * redraws whenever the list or the points change. Its rows and buttons don't change the data
 * themselves: they call the controller, and the change comes back through what the page has
 * subscribed to. A quest may mark a button with a hand, which goes when that button is pressed.
 */
#include "player/friends/FriendView.h"

#include "app/specs/GameHelpSpec.h"
#include "app/specs/ResourceSpec.h"
#include "player/config/DataConfigModel.h"
#include "player/friends/FriendController.h"
#include "player/friends/FriendDialogs.h"
#include "player/friends/SocialPlayerItem.h"
#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "player/friends/mentors/MasterApprenticeMainView.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/cells/GuideHand.h"

namespace {

bool HasMentors() { return Tuning().Switch.ItemSwitch.MasterApprenticeSwitch; }

class FriendItem : public UIItem {
public:
    // The friend is stored first, because CanGive and CanGet read him from mFriend. The button for
    // taking is hidden while he has given nothing, and stays visible but locked once his point is
    // taken or the day's limit is reached.
    void Binding(const Ref<FriendListModel>& player) {
        using enum EnumFriendPointGetStatus;
        mFriend = player;
        mPlayer->Show(*player);
        mGivePoint->SetInteractable(CanGive());
        mGetPoint->SetActive(player->mGetStatus != NotGive);
        mGetPoint->SetInteractable(CanGet());
    }

private:
    void OnBind(Binder& node) override {
        node("Player", mPlayer);
        // The friend is looked up when the button is pressed, so a row that was bound again acts
        // for the one it shows now.
        node("Points/mGetPoint", mGetPoint, [this] { PlayerFriends().GetPointByFriend(mFriend->Uid); });
        node("Points/mGivePoint", mGivePoint, [this] { PlayerFriends().GivePointToFriend(mFriend->Uid); });
    }
    void OnInitializeComponent() override {
        mPlayer->OnHead = {this, [this] { PlayerFriends().OpenFriendDetailDialog(mFriend); }};
    }

    // Two conditions: this friend hasn't had his point today, and the daily total leaves room.
    // With 30 of 30 given, the button is locked even for friends who got nothing.
    bool CanGive() const { return !mFriend->mIsGave && PlayerFriends().mProvider.CanGivePointToFriend(); }
    bool CanGet() const {
        return mFriend->mGetStatus == EnumFriendPointGetStatus::NotReceive &&
               PlayerFriends().mProvider.CanGetPointByFriend();
    }

    Ref<FriendListModel> mFriend;
    Ref<SocialPlayerItem> mPlayer;
    Ref<StyledButton> mGivePoint, mGetPoint;
};

std::string PointsOfToday(const char* text, int32_t count, int32_t most) {
    return Format("\n{0}{1}/{2}", Lang::GetString(text), count, most);
}

}  // namespace

class FriendMainView : public UIItem {
public:
    // Adding friends can be pointed at immediately. The hand for giving points has to wait for
    // OnFriends, so the event must be stored before that reply arrives.
    void AddGuideHand(QuestJumperPlayerEvent evt) {
        mGuidedEvent = evt;
        if (evt == QuestJumperPlayerEvent::AddFriend)
            AddSubitemToNode<GuideHand>(mManageButton->GetNode())->TouchEdge();
    }

    static void ShowHelp() {
        const FriendDataProvider& data = PlayerFriends().mProvider;
        // The parameters come with the page's data; until then the help would have gaps, so
        // nothing opens.
        if (data.mParam.empty()) return;
        // "Give each friend a point..."
        std::string help = FormatTexts(Lang::GetString("friend_system_46"), data.mParam) + "\n";
        // "Points given today: "
        help += PointsOfToday("friend_system_16", data.mFriendPointTodayGive, data.mFriendPointGiveMax);
        // "Points claimed today: "
        help += PointsOfToday("friend_system_17", data.mFriendPointTodayGet, data.mFriendPointGetMax);
        GameHelpSpec::ShowHelpTips(help);
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mBtnMarket", [] { PlayerFriends().OpenMarketView(); });
        node("Top/mLblHeartNum", mPoints)("Top/mLblFriendNum", mFriendCountText);
        node("List/mTableView", mFriendRows)("List/mNoFriendTip", mNoFriendTip);
        node("Bottom/mBtnManage", mManageButton, &FriendMainView::OnManage);
        node("Bottom/mBtnManage/mNodeRequestCount", mRequestsDot);
        node("Bottom/mBtn1KeyReceive", mAllPointsButton, [this] {
            RemoveSubitemsFromNode(mAllPointsButton->GetNode());
            PlayerFriends().OneKeyReceive();
        });
    }

    void OnInitializeComponent() override {
        // Counts from an earlier reply can be shown at once, but the common button stays locked
        // until Refresh knows the list.
        ShowCounts();
        mAllPointsButton->SetInteractable(false);
        // Taking or giving a point alters rows, counts and the common button together, so either
        // signal redraws them all. The subscriptions come before the request, so that they are in
        // place when its reply changes the data.
        PlayerFriends().mFriendListChanged.Subscribe({this, &FriendMainView::Refresh}).AddTo(Disposables());
        PlayerFriends()
            .mProvider.mFriendPointCount.ObserveChange()
            .Subscribe({this, &FriendMainView::Refresh})
            .AddTo(Disposables());
        PlayerFriends()
            .mProvider.mFriendRequestCount.Subscribe({mRequestsDot, &UIRedPointDigital::SetDigital})
            .AddTo(Disposables());
        PlayerFriends().GetViewData({this, &FriendMainView::OnFriends});
    }

    // A waiting point alone isn't enough: at 30 of 30 taken today it can't be claimed.
    static bool CanReceive() {
        return PlayerFriends().mProvider.HadUnReceivedPoint() && PlayerFriends().mProvider.CanGetPointByFriend();
    }

    // Only now is it known whether there are points to take.
    void OnFriends() {
        Refresh();
        if (mGuidedEvent == QuestJumperPlayerEvent::GiveFriendPoint && CanReceive())
            AddSubitemToNode<GuideHand>(mAllPointsButton->GetNode())->TouchEdge();
    }

    void OnManage() {
        RemoveSubitemsFromNode(mManageButton->GetNode());
        const Ref<FriendManagementDialog> dialog = PlayerFriends().OpenManageView();
        // The event stays set after the hand is gone, so each later press also opens the search.
        if (mGuidedEvent == QuestJumperPlayerEvent::AddFriend) dialog->OpenTab(FriendManagementDialog::Search);
    }

    void ShowCounts() {
        const FriendDataProvider& data = PlayerFriends().mProvider;
        // Until the points are known the text is left alone, as a 0 would read like an empty
        // account.
        if (data.ArePointsKnown())
            mPoints->SetText(
                ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(data.mFriendPointCount.Value())));
        mFriendCountText->SetText(Lang::Labelled(Lang::GetString("friend_system_3"),  // "Friends"
                                                 Format("{0}/{1}", data.mFriendCount, data.mFriendMax)));
    }

    void Refresh() {
        const FriendDataProvider& data = PlayerFriends().mProvider;
        ShowCounts();
        mNoFriendTip->SetActive(data.mFriendList.empty());
        ShowRows<FriendItem>(mFriendRows, data.mFriendList);
        // The button claims and gives in one go, so one of the two being possible is enough. If no
        // point waits but one friend has had none and 4 of 30 are given, it is free.
        mAllPointsButton->SetInteractable(CanReceive() || (data.HadUnGivePoint() && data.CanGivePointToFriend()));
    }

    Ref<StyledText> mPoints, mFriendCountText;
    Ref<TableView> mFriendRows;
    Ref<Node> mNoFriendTip;
    Ref<StyledButton> mManageButton, mAllPointsButton;
    Ref<UIRedPointDigital> mRequestsDot;
    QuestJumperPlayerEvent mGuidedEvent{};  // what a quest has sent him to do here
};

// ---- the window ----

void FriendView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX,
                 Lang::GetString(HasMentors() ? "master_54" : "friend_system_1"));  // "Friends"
}

void FriendView::OnInitializeComponent() {
    CommonEmptyBaseView::OnInitializeComponent();
    mFriends = AddSubitemToNode<FriendMainView>(mContent);
    mPageTabs->SetActive(HasMentors());
    // From here on both pages exist. ShowTab uses mMentors without a check, so it may only be
    // reached past this line.
    if (!HasMentors()) return;
    mMentors = AddSubitemToNode<MasterApprenticeMainView>(mContent);
    mPageTabs->InitTabs({Lang::GetString("friend_system_1"), Lang::GetString("master_1")});  // "Friends", "Masters"
    for (int32_t tab : {FriendsTab, MentorsTab}) mRedDotPlaces[tab]->SetActive(true);
    mRedDotPlaces[FriendsTab]->Parent()->SetAsLastSibling();  // over the tabs
    mPageTabs->onTabChanged.AddListener({this, &FriendView::ShowTab});
    // Sets the starting state: without this call both pages would be left active on top of each
    // other.
    ShowTab(FriendsTab);
}

// A dot calls the player to the tab he isn't on. With 3 requests, the friends' tab has none while
// it is open and gets one when he turns to the masters. Both values are read at the moment of the
// switch.
void FriendView::ShowTab(int32_t tab) {
    mFriends->SetActive(tab == FriendsTab);
    mMentors->SetActive(tab == MentorsTab);
    mRedDots[FriendsTab]->SetActive(tab != FriendsTab && PlayerFriends().mProvider.mFriendRequestCount.Value() > 0);
    mRedDots[MentorsTab]->SetActive(tab != MentorsTab && Mentors().RedPoint.Value());
}

void FriendView::OnCLickedHelpItem() {
    // The visible page decides, which also works without tabs, when the friends are the only page.
    if (mFriends->IsVisible())
        FriendMainView::ShowHelp();
    else
        GameHelpSpec::ShowSingleFAQByPublicId("817");
}

void FriendView::AddGuideHand(QuestJumperPlayerEvent evt) { mFriends->AddGuideHand(evt); }
