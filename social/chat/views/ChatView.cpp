/*
 * Runs the main chat window: three tabs, a drop-down box for the cross channels, and one page of
 * content for each tab visited. Every change of tab goes through ShowTab, which records the tab in
 * mShownTab, updates the controls and lets ShowContentView bring up the page in the next frame.
 * EnsurePage creates pages on first use and keeps them in mPages, so coming back to a tab finds
 * its page again. The pinned message and the sign-in button belong to the alliance's tab and are
 * worked out anew from mShownTab.
 */
#include "social/chat/views/ChatView.h"

#include "app/specs/GameHelpSpec.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/views/ChatChannelFragment.h"
#include "social/chat/views/ChatPageFragment.h"
#include "social/chat/views/ChatSignView.h"
#include "ui/ViewParts.h"
#include "ui/controls/ControlItems.h"
#include "ui/richtext/AsTyped.h"

namespace Chat {
namespace {

// The pages of channels, by their tabs.
struct ChannelPage {
    EnumChatTab Tab;
    // A getter rather than a context, because the context can change while the window is open;
    // EnsurePage calls it on each visit.
    Ref<ChatContext> (ChannelManager::*Context)() const;
    bool HasHorn = false;  // he can announce messages
    bool CanPull = false;  // pulling the list loads older ones
};
// The groups' tab has no row, as EnsurePage handles it before it searches here. Any other tab that
// can be shown needs one, since the search result is used without a check.
const ChannelPage channelPages[] = {
    {.Tab = EnumChatTab::World, .Context = &ChannelManager::GetWorldChannelContext, .HasHorn = true, .CanPull = true},
    {.Tab = EnumChatTab::Alliance, .Context = &ChannelManager::GetAllianceChannelContext, .CanPull = true},
    {.Tab = EnumChatTab::Server, .Context = &ChannelManager::GetCrossServerCommentContext},
    {.Tab = EnumChatTab::Language, .Context = &ChannelManager::GetCrossLanguageCommentContext},
};

// The cross channels, by their tabs.
struct CrossTab {
    EnumChatTab Tab;
    EnumChannelType Channel;
    int32_t Name;
};
constexpr CrossTab crossTabs[] = {{EnumChatTab::Server, EnumChannelType::Cross_Servers, 165543},      // "Global"
                                  {EnumChatTab::Language, EnumChannelType::Cross_Language, 102910}};  // "Language"

// Stands in place of the alliance's channel, for players who have no alliance.
class ChatJoinAllianceView : public UIItem {
    void OnBind(Binder& node) override {
        node("mlblJoin", mJoinText)("mBtnJoin", mJoinButton, [] { JoinAllianceJumper().Goto(); });
    }
    void OnInitializeComponent() override {
        // In this case the notice explains why he can't join, and the button is hidden.
        if (!User().IsSinglePVP()) return;
        mJoinText->SetText(Lang::GetString("E17003"));  // "This works only in your own kingdom."
        mJoinButton->SetActive(false);
    }
    Ref<StyledText> mJoinText;
    Ref<Node> mJoinButton;
};

constexpr int32_t chatHelpId = 45245;

}  // namespace

void ChatView::Open(EnumChatTab tab) {
    UIManager::CreateActionBarView<ChatView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)->ShowTab(tab);
}

void ChatView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SETTING_NORMALBG_MUTEX, Lang::GetString(Lang::Chat));
}

void ChatView::OnBind(Binder& node) {
    node("TopNode/BtnTab", mTabs)("TopNode/BtnTab/Tab3/mUnRead", mUnreadCount)("TopNode/mDropBox", mDropBox);
    node("mStickyNode", mStickyPart, [this] {
        // Looks at the message held at the time of the click, which UpdateStickyInfo may have
        // replaced or cleared since the binding.
        if (mStickyMessage) mStickyMessage->OnClick();
    });
    node("mStickyNode/mStickyPlayerHead", mStickyPlayerHead)("mStickyNode/Texts/mlblStickyName", mStickyName);
    node("mStickyNode/Texts/mlblStickyDesc", mStickyText)("Content", mContent);
    node("mSignBtn", mSignButton, [] {
        if (const Ref<ChatContext> alliance = Systems().Chat()->Channel.GetAllianceChannelContext())
            ChatSignView::Open(alliance);
    });
    node("mChatSettingsLayer", mSettings, [this] { mSettings->SetActive(false); });
    // Takes a plain function pointer, so the entries must be lambdas that capture nothing. The
    // menu is hidden before the entry acts.
    const auto menuEntry = [&](const std::string& name, void (*act)()) {
        node("mChatSettingsLayer/mMenuContainer/" + name, [this, act] {
            mSettings->SetActive(false);
            act();
        });
    };
    menuEntry("mBtnSettingMenu", [] { Systems().Chat()->ShowChatFrameSelectView(); });
    menuEntry("mBtnRefreshMenu", [] { Systems().Chat()->TryRefreshChat(); });
    menuEntry("mBtnHelp", [] { GameHelpSpec::ShowSingleFAQByHelpLinkId(chatHelpId); });
}

void ChatView::OnInitializeComponent() {
    ChatSystem& chat = *Systems().Chat();
    // Must come before the first ShowTab, which looks for its tab in the list that this fills.
    InitDropBox();
    // Starts with no tab selected; the first one is chosen by ShowTab, called from Open. The
    // labels must stand in the order of EnumChatTab, because an index is cast straight to it and
    // back.
    mTabs->InitTabs(
        {Lang::GetString("chat_tab_world"), Lang::GetString("chat_tab_alliance"), Lang::GetString("chat_tab_groups")},
        /*initSelected=*/-1);
    const auto onTab = [this](int32_t index) {
        // A negative index means that no tab is selected, like the -1 above, and mustn't be cast
        // to a tab.
        if (index >= 0) ShowTab(static_cast<EnumChatTab>(index));
    };
    mTabs->onTabChanged.AddListener({this, onTab});
    chat.Channel.TotalUnreadCount.Subscribe({mUnreadCount, &UIRedPointDigital::SetDigital}).AddTo(Disposables());
    const auto sticky = [this] { UpdateStickyInfo(); };
    chat.Sticky.AllianceSticky.ObserveCountChanged().Subscribe({this, sticky}).AddTo(Disposables());
    const auto sign = [this] { UpdateSign(); };
    chat.UserManager.CurrentUser->AllianceSignInToday.Subscribe({this, sign}).AddTo(Disposables());
    // Only the visible page needs replacing at once. If another tab is shown, EnsurePage notices
    // the changed context at the next visit.
    const auto onAlliance = [this] {
        if (mShownTab == EnumChatTab::Alliance) ShowTab(mShownTab);
    };
    Me().AllianceId.Subscribe({this, onAlliance}).AddTo(Disposables());  // he may join one while the window is open
}

// He may have sent or changed his text on a page that lay over this window.
void ChatView::OnShow() {
    UIActionBarBaseView::OnShow();
    const auto shownPage = mPages.find(mShownTab);
    if (shownPage == mPages.end()) return;
    // The list of groups and the notice for players without an alliance aren't ChatPageFragments,
    // so the cast gives null and they are passed over.
    if (const Ptr<ChatPageFragment> page = Cast<ChatPageFragment>(shownPage->second)) page->TakeDefaultText();
}

void ChatView::InitDropBox() {
    std::vector<std::string> names;
    for (const CrossTab& each : crossTabs) {
        // Locked channels are left out of both lists, which keeps an option's index equal to its
        // place in mDropBoxTabs. If only Language is unlocked, it is option 0 and mDropBoxTabs[0].
        // If none is, the box is hidden.
        if (!Tuning().ChatCrossModel.ChannelIsUnlock(each.Channel)) continue;
        names.push_back(Lang::GetString(each.Name));
        mDropBoxTabs.push_back(each.Tab);
    }
    mDropBox->SetActive(!names.empty());
    mDropBox->InitOptions(names);
    // Also called if he chooses the same option again: so he comes back to it from a tab.
    mDropBox->SetValueChangedListener({this, [this](int32_t index) { ShowTab(mDropBoxTabs.at(index)); }});
}

// ---- tabs ----

void ChatView::ShowTab(EnumChatTab tab) {
    const auto option = std::ranges::find(mDropBoxTabs, tab);
    const bool isCross = option != mDropBoxTabs.end();
    // If Server is asked for while it is locked, it isn't in mDropBoxTabs and the world's tab
    // opens instead. The replacement happens before the tab is stored, so it is also what gets
    // remembered as the last one opened.
    if (tab > EnumChatTab::GroupChat && !isCross) tab = EnumChatTab::World;  // that cross channel isn't open to him
    mShownTab = tab;
    Systems().Chat()->SetLastOpenChatTab(tab);
    // Tabs and box exclude each other: a cross channel clears the tabs. The other branch selects
    // without the callback, which would otherwise lead back into ShowTab.
    if (isCross)
        mTabs->ResetTabs();
    else
        mTabs->SetSelectTab(static_cast<int32_t>(tab), /*sendCallback=*/false);
    mDropBox->SetAsHighlight(isCross);
    mDropBox->DropdownStyledText()->SetStyle(isCross ? TextStyleEnum::Tab_ON_Medium_ : TextStyleEnum::Tab_OFF_Medium_);
    UpdateStickyInfo();
    UpdateSign();
    // ShowContentView reads mShownTab when it runs, so if ShowTab is called again before the next
    // frame, the later tab counts. The repeated call from the box below asks for the same tab and
    // finds its option already selected, so it ends there.
    mDelayedContent = Timer::NextFrame({this, &ChatView::ShowContentView});
    // If that changes the option, the box's listener calls this function once more.
    if (isCross) mDropBox->SelectOption(static_cast<int32_t>(option - mDropBoxTabs.begin()));
}

void ChatView::ShowContentView() {
    // Done before the loop, because it may add an entry to mPages or replace one. The other pages
    // are only hidden and keep their state.
    const Ref<UIItem> shownPage = EnsurePage();
    for (const auto& [tab, page] : mPages) page->SetActive(page == shownPage);
}

// The alliance's page is replaced when he joins or leaves one.
Ref<UIItem> ChatView::EnsurePage() {
    // A reference into the map: on the first visit this creates an empty entry, and the
    // assignments below store the page there.
    Ref<UIItem>& page = mPages[mShownTab];
    if (mShownTab == EnumChatTab::GroupChat) {
        if (!page) page = AddSubitemToNode<ChatChannelFragment>(mContent);
        return page;
    }
    const ChannelPage& channel = *std::ranges::find(channelPages, mShownTab, &ChannelPage::Tab);
    const Ref<ChatContext> context = (Systems().Chat()->Channel.*channel.Context)();
    const Ptr<ChatPageFragment> shown = Cast<ChatPageFragment>(page);
    const Ref<ChatContext> shownContext = shown ? shown->Context() : nullptr;
    // Both contexts are null while the notice for players without an alliance stands here, so it
    // is kept. Joining makes them differ and brings the channel's page; leaving brings the notice
    // back. The test for a page is needed on the first visit, when both can be null with nothing
    // to show yet.
    if (page && shownContext == context) return page;
    if (page) DestoryItem(page);
    if (!context) return page = AddSubitemToNode<ChatJoinAllianceView>(mContent);
    const Ref<ChatPageFragment> newPage = AddSubitemToNode<ChatPageFragment>(mContent);
    newPage->InitChatPage(context, channel.HasHorn, channel.CanPull);
    return page = newPage;
}

// ---- what belongs to the alliance's tab ----

void ChatView::UpdateStickyInfo() {
    // Null on the other tabs and when there is no pinned message; either way the bar is hidden.
    mStickyMessage = mShownTab == EnumChatTab::Alliance ? Systems().Chat()->Sticky.GetLatestMessage() : nullptr;
    mStickyPart->SetActive(mStickyMessage != nullptr);
    if (!mStickyMessage) return;
    mStickyPlayerHead->SetPlayerInfo(mStickyMessage->Uid(), mStickyMessage->PicVer());
    mStickyName->SetText(AsTyped(mStickyMessage->Name()));
    mStickyText->SetText(mStickyMessage->Message());
}

void ChatView::UpdateSign() {
    const UserSession& session = User();
    // With an end time of 1000 he counts as away at 999 and as home from 1000 on, unless he is
    // crossing an arena.
    const bool isAtHome =
        TimeHelper::GetWorldTimestampInSec() >= session.CrossServerEndTimestampInSec && !session.IsCrossingArena();
    const bool hasSigned = Systems().Chat()->UserManager.CurrentUser->AllianceSignInToday.Value();
    // Worked out only on a change of tab or of AllianceSignInToday. The end time passing doesn't
    // bring the button back by itself.
    mSignButton->SetActive(mShownTab == EnumChatTab::Alliance && isAtHome && Me().IsInAlliance() && !hasSigned);
}

}  // namespace Chat
