#include "social/chat/views/ChatPageFragment.h"

#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/GoodsTables.h"
#include "engine/data/Settings.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "engine/ui/controls/Selectable.h"
#include "player/config/DataConfigModel.h"
#include "social/chat/ChatShareCacheController.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/ChatMsgHelper.h"
#include "social/chat/views/ChatMenu.h"
#include "social/chat/views/ChatMsgCell.h"
#include "social/chat/views/ChatPageController.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/input/UIInputField.h"
#include "ui/lists/TableViewAdapter.h"
#include "ui/lists/VirtualScrollRect.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace Chat {

// Reads the channel's messages directly: copying ten thousand of them for each new one would take too long.
class ChatPageFragmentAdapter : public TableAdapterCore {
public:
    void Show(const Ref<ChatContext>& context, const Ref<ChatPageController>& controller) {
        mContext = context;
        mController = controller;
        OnMessagesChanged();
    }
    void OnMessagesChanged() {
        mCount = static_cast<int>(mContext->MsgList().size());
        NotifyRebuild();
    }
    int GetCount() override { return mCount; }

private:
    Ref<UIObject> MakeItem() override { return Make<ChatMsgCell>(); }
    void BindItem(UIObject& item, int index) override {
        const MsgItems& messages = mContext->MsgList();
        if (static_cast<size_t>(index) >= messages.size()) return;  // removed meanwhile; the list will be updated
        auto& cell = static_cast<ChatMsgCell&>(item);
        cell.SetChatPageController(mController);
        cell.Root()->SetWidth(cell.Root()->Parent()->Size().x);  // a new page's list had no width yet
        cell.Binding(messages[index]);
        // The date stands over the first message of a day. The oldest one may not be that: earlier ones can be loaded.
        const bool isNewDay = index > 0 && ChatMsgHelper::CreateTime_YMD(*messages[index - 1]) !=
                                               ChatMsgHelper::CreateTime_YMD(*messages[index]);
        cell.ShowCreateDate(isNewDay || messages.size() == 1);
    }
    void ClearItem(UIObject&) override {}
    void UnbindItem(UIObject&) override {}

    Ref<ChatContext> mContext;
    Ref<ChatPageController> mController;
    int mCount = 0;  // when the list was last told; MsgList may have changed since
};

namespace {

constexpr double keyboardMoveSeconds = 0.1;
constexpr double maxWaitingMarkSeconds = 2;  // then he may pull again, though older messages may still come
constexpr float pullMargin = -80;            // a pull counts before the oldest message has reached the upper edge

ChatShareCacheController& Shares() { return Systems().Chat()->ShareCache; }

// For developers: the phrase, a colon and a player's uid show that player's marches.
bool ShowMarches(const std::string& text) {
    const std::string phrase = Settings::GetText("ChatMarchDebugPhrase", "okc6n_vonl_sowlruj_octol_kdyz");
    if (phrase.empty() || text.find(phrase) == text.npos) return false;
    const std::vector<std::string_view> parts = Split(text, ':');
    const std::string uid(parts.size() > 1 ? parts[1] : "");
    GameHelpSpec::ShowHelpTips(Systems().WorldMap()->MarchController().GetDebugString(uid));
    return true;
}

// 0 also if the message is none of them: then the list has begun anew.
int CountBefore(const Ref<IMMsgItem>& message, const MsgItems& messages) {
    const auto found = std::ranges::find(messages, message);
    return found == messages.end() ? 0 : static_cast<int>(found - messages.begin());
}

}  // namespace

void ChatPageFragment::OnBind(Binder& node) {
    node("List/MessageListV2", mMessages)("List/mNothing", mEmptyHint)("imgWaiting", mWaitingMark);
    node("BottomNode/HornNode", mHornPart)("BottomNode/HornNode/mTogCheckHorn", mHornToggle);
    node("BottomNode/EditNode/mInputField", mInputField)("BottomNode/EditNode/mInputHighlight", mInputHighlight);
    node("BottomNode/mBtnSend", mSendButton, &ChatPageFragment::OnClickSend);
}

void ChatPageFragment::OnInitializeComponent() {
    mAdapter = Make<ChatPageFragmentAdapter>();
    mMessages->SetAdapter(mAdapter);
    mMessages->onTableViewEndDrag.AddListener({this, [this](const Ptr<VirtualScrollRect>&) { PullOlder(); }});
    mChatMenu = AddSubitemToNode<ChatMenu>();
    mChatMenu->Hide();

    mSendButton->SetIconSprite(nullptr);
    mInputField->SetCharacterLimit(sMaxInputContentLength);
    mInputField->onValueChanged.AddListener({this, &ChatPageFragment::OnTextChanged});
    const auto onKeyboard = [this](UIInputField::KeyboardStatus status, const std::string&) {
        if (status == UIInputField::KeyboardStatus::Done) OnClickSend();
    };
    mInputField->OnKeyboardStatusChanged = {this, onKeyboard};
    mHornToggle->Changed.AddListener({this, &ChatPageFragment::OnHornToggled});

    ChatSystem& chat = *Systems().Chat();
    chat.OnKeyBoradOpen.Subscribe({this, &ChatPageFragment::MoveAboveKeyboard}).AddTo(Disposables());
    chat.OnKeyBoradClose.Subscribe({this, [this](bool) { MoveAboveKeyboard(0); }}).AddTo(Disposables());
    MessageBroker::Receive<LocateMsg>({this, [this](const LocateMsg&) { ScrollToLastCell(); }}).AddTo(Disposables());
}

void ChatPageFragment::InitChatPage(const Ref<ChatContext>& context, bool hasHorn, bool canPull) {
    mChatContext = context;
    mCanPull = canPull;
    mHornPart->SetActive(hasHorn);
    mHornToggle->SetChecked(false);
    if (!context) return;
    mListening = context->RegisterMsgHandler({this, &ChatPageFragment::OnMessageDataUpdate});
    context->EnterContext();
    mAdapter->Show(context, Make<ChatPageController>(context, mChatMenu));
    ShowMessages();
    ScrollToLastCell();
    Shares().TrySendCachedShare(context);
    TakeDefaultText();
}

void ChatPageFragment::OnShow() {
    UIItem::OnShow();
    if (!mChatContext) return;
    TakeDefaultText();
    ScrollToLastCell();
}

// ---- its list ----

void ChatPageFragment::ShowMessages() {
    const MsgItems& messages = mChatContext->MsgList();
    mOldest = messages.empty() ? nullptr : messages.front();
    mEmptyHint->SetActive(messages.empty());
    mAdapter->OnMessagesChanged();
}

// In the next frame, as the rows have no heights before their layout.
void ChatPageFragment::ScrollToLastCell() {
    const auto scroll = [this] {
        mMessages->StopMovement();
        mMessages->RefreshShowedElement();
        mMessages->GoToIndex(mAdapter->GetCount() - 1);
    };
    mScrolling = Timer::NextFrame({this, scroll});
}

// Scrolls to a new message only if he is at the end of the list or has written it himself. If older messages have come
// above, the one that was the oldest stays in place. They may come with any update, as other news can overtake the
// answer to a pull.
void ChatPageFragment::OnMessageDataUpdate() {
    const MsgItems& messages = mChatContext->MsgList();
    const bool wasPulled = std::exchange(mIsPulling, false);
    const bool isOwn = std::exchange(mIsSending, false) && !messages.empty() && messages.back()->IsSelfMsg;
    const bool isAtEnd = mMessages->IsContentBottom(0);
    const int newAbove = CountBefore(mOldest, messages);
    mWaitingMark->SetActive(false);
    ShowMessages();
    if (isOwn || (isAtEnd && !wasPulled)) return ScrollToLastCell();
    if (newAbove == 0) return;
    mMessages->StopMovement();
    mMessages->GoToIndex(newAbove);
}

void ChatPageFragment::PullOlder() {
    if (!mCanPull || !mChatContext || !mMessages->IsContentTop(pullMargin)) return;
    if (mWaitingMark->IsActive()) return;  // some are on their way
    mIsPulling = true;
    mWaitingMark->SetActive(true);
    mWaiting = Timer::After(maxWaitingMarkSeconds, {this, [this] { mWaitingMark->SetActive(false); }});
    if (mChatContext->PullHistoryMsg()) return;
    mIsPulling = false;  // there is nothing older
    mWaitingMark->SetActive(false);
}

// ---- writing; unsent text is kept when he changes the page ----

void ChatPageFragment::TakeDefaultText() {
    const std::string text = Shares().GetChatDefaultText();
    mInputField->SetText(text);
    OnTextChanged(text);
}

void ChatPageFragment::OnTextChanged(const std::string& text) {
    const std::string plain = ChatMsgHelper::ReplaceRichTextTag(text);
    if (plain != text) return mInputField->SetText(plain);  // which calls this function again
    mSendButton->SetNumberText(Format("{0}/{1}", Utf16Length(text), sMaxInputContentLength));
    Shares().SetNextChatDefaultText(text);
}

void ChatPageFragment::OnClickSend() {
    if (ShowMarches(mInputField->GetText())) return;
    if (mHornToggle->IsChecked())
        AskToAnnounce();
    else
        SendText(Payment::None);
}

void ChatPageFragment::SendText(Payment payment) {
    const std::string text = mInputField->GetText();
    if (!mChatContext || text.empty()) return;
    mIsSending = true;
    const bool isSent = payment == Payment::None ? mChatContext->SendMessage(text)
                                                 : mChatContext->SendRadio(text, payment == Payment::Item);
    if (!isSent) {
        mIsSending = false;
        return;
    }
    mInputField->SetText("");
    mHornToggle->SetChecked(false);  // each announcement is paid for: he chooses it anew
}

void ChatPageFragment::AskToAnnounce() {
    if (mInputField->GetText().empty()) return;
    if (Bag().GetItemCount(sSendRadioNeedItem) > 0) {
        const auto send = [this] { SendText(Payment::Item); };
        // "Announce this to the whole kingdom with {0}?", "a horn".
        UIManager::CreateConfirmAndCancelAlert(Lang::GetString(105332, Lang::GetString(104371)), {this, send});
        return;
    }
    const int32_t price = Tuning().Notice.NoticePrice;
    if (!HasGoldOrOffersShop(price)) return;
    const auto horn = GoodsConfig::GetDataById(sSendRadioNeedItem);
    // "{0}: you have none left. Announce this to the whole kingdom for gold?"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(105333, horn ? Lang::GetString(horn->Name) : ""),
                                          Lang::GetString("confirm"), price,
                                          {this, [this] { SendText(Payment::Gold); }});
}

void ChatPageFragment::OnHornToggled(bool isOn) {
    const int32_t level = Tuning().Switch.ClientSwitches.AnnounceToastLv;
    if (isOn && BaseLevel() < level) {
        mHornToggle->SetChecked(false);
        return ToastOf("castle_level_unlock_text", level);
    }
    mInputHighlight->SetActive(isOn);
    mSendButton->SetButtonStyle(isOn ? ButtonStyleEnum::LargeButtonNormalGreen
                                     : ButtonStyleEnum::LargeButtonNormalBlue);
}

void ChatPageFragment::MoveAboveKeyboard(float height) {
    const auto setHeight = [this](float offset) {
        Root()->SetOffsets({0, offset}, {0, 0});
        ScrollToLastCell();
    };
    if (mMoving) mMoving->Kill();
    mMoving = Tween::Value<float>(this, Root()->OffsetMin().y, height, keyboardMoveSeconds, {this, setHeight});
}

// ---- a page in a window of its own ----

void ChatPageView::Open(const Ref<ChatContext>& context) {
    UIManager::CreateActionBarView<ChatPageView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)->SetContext(context);
}

void ChatPageView::OnBind(Binder& node) { node("mPage", mPage); }

void ChatPageView::SetContext(const Ref<ChatContext>& context) {
    if (!context) return;
    mChatContext = context;
    SetActionBar(context->Channel->ChannelType == EnumChannelType::ChatRoom
                     ? EProviderType::TITLE_BACK_SETTING_NORMALBG_MUTEX
                     : EProviderType::TITLE_BACK_NORMALBG_MUTEX,
                 AsTyped(context->Channel->ChannelName));
    const auto rename = [this](const std::string& name) { ActionProvider->SetTitle(AsTyped(name)); };
    context->OnChannelNameChanged.Subscribe({this, rename}).AddTo(Disposables());
    const auto& contexts = Systems().Chat()->Channel.Contexts();
    contexts.ObserveRemove().Subscribe({this, &ChatPageView::OnContextRemove}).AddTo(Disposables());
    mPage->InitChatPage(context, /*hasHorn=*/false, /*canPull=*/true);
}

// Another page may have lain over this one, where he has sent or changed his text.
void ChatPageView::OnShow() {
    UIActionBarBaseView::OnShow();
    if (mChatContext) mPage->TakeDefaultText();
}

// He has left the room, or was removed.
void ChatPageView::OnContextRemove(const std::string&, const Ref<ChatContext>& context) {
    if (context != mChatContext) return;
    if (context->Channel->ChannelType == EnumChannelType::ChatRoom) ToastOf("CE0001");  // "You are no longer a..."
    Close();
}

void ChatPageView::OnCLickedSettingItem() { Systems().Chat()->ShowChatPageSettingView(mChatContext); }

}  // namespace Chat
