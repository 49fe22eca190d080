/*
 * Shows the list of chat channels and lets the player open, create or leave them. RefreshChannels
 * builds the rows, at the start and whenever a ChannelDataChangedMessage comes. A click on a row
 * opens its page, or in edit mode checks or unchecks it. The checked channels are kept as ids in
 * mChecked, which the rows, the box for all and the delete button share; after changing it,
 * ShowChecked must be called to redraw them. Pages of new rooms open when the answer to the
 * request arrives.
 */
#include "social/chat/views/ChatChannelFragment.h"

#include "engine/reactive/MessageBroker.h"
#include "engine/ui/controls/Selectable.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"
#include "ui/richtext/CutText.h"

namespace Chat {
namespace {

constexpr size_t maxSummaryLength = 37;
// Channels of system mails only come from old histories.
const std::set<EnumChannelType> listedTypes{EnumChannelType::ChatRoom, EnumChannelType::SystemMail};

// The heads of up to nine members; of a private chat only the other's.
class ChatChannelGroupHead : public UIItem {
public:
    static constexpr size_t sShowMemberMaxValue = 9;

    void SetChannelInfo(const ChannelModel& channel) {
        std::vector<std::string> uids(channel.MemberUidSet.begin(), channel.MemberUidSet.end());
        // The player is left out of a private chat, but not if he is its only member, as no head
        // would remain then.
        if (channel.IsChatPrivate() && uids.size() > 1) std::erase(uids, Me().Uid);
        // The minimum keeps resize from adding empty uids. A room of 12 shows the first nine in
        // the order of the set.
        uids.resize(std::min(uids.size(), sShowMemberMaxValue));
        // The loop runs over all nine heads, because a reused cell may still show more of them
        // than this channel needs.
        for (size_t i = 0; i < mHeads.size(); ++i) {
            mHeads[i]->SetActive(i < uids.size());
            if (i < uids.size()) ShowMember(i, uids.size(), uids[i]);
        }
    }

private:
    void OnBind(Binder& node) override { node("ImgHead{0}", mHeads, sShowMemberMaxValue); }

    // Gives 1 for a single head, 2 for two to four and 3 for five to nine. It is the number of
    // rows as well, since the cells divide the square evenly both ways.
    static int32_t HeadsPerRow(size_t count) {
        if (count <= 1) return 1;
        return count <= 4 ? 2 : 3;
    }

    // The heads stand in a square grid: the column and row of one, from the top left. Of three heads, the first has the
    // upper row for itself.
    static Vector2 PlaceInGrid(int32_t index, size_t count) {
        if (count == 3) return index == 0 ? Vector2{0.5f, 0} : Vector2{static_cast<float>(index - 1), 1};
        const int32_t perRow = HeadsPerRow(count);
        return {static_cast<float>(index % perRow), static_cast<float>(index / perRow)};
    }

    // Turns the place in the grid into an offset from the anchor. The rows count downwards but y
    // grows upwards, so y is subtracted the other way round. With four heads in a square of 80, a
    // cell is 40 and the middle 0.5; the last head has place (1, 1) and gets (20, -20), the lower
    // right.
    void ShowMember(size_t index, size_t count, const std::string& uid) {
        const auto perRow = static_cast<float>(HeadsPerRow(count));
        const Vector2 place = PlaceInGrid(static_cast<int32_t>(index), count), cell = Root()->Size() / perRow;
        const float middle = (perRow - 1) / 2;
        const Ptr<Node> head = mHeads[index]->GetNode();
        head->SetAnchoredPosition({(place.x - middle) * cell.x, (middle - place.y) * cell.y});
        head->SetSize(cell);
        // An unknown member gets a record here and is queued for the next batch. Until the data
        // come, the picture's version is that of the new record.
        mHeads[index]->SetPlayerInfo(uid, Systems().Chat()->UserManager.EnsureGetUser(uid)->HeadPicVer);
    }

    std::vector<Ref<UIPlayerHead>> mHeads;
};

class ChatChannelCell : public UIItem {
public:
    Callback<> OnClicked;

    void SetData(const Ref<ChannelModel>& channel, bool isEditMode, bool isChecked) {
        mHead->SetChannelInfo(*channel);
        mCheckBox->SetActive(isEditMode);
        mCheckedMark->SetActive(isChecked);
        mName->SetText(AsTyped(channel->ChannelName));
        mModeratorMark->SetActive(channel->IsMod);
        // The time has no subscription of its own: it is read again whenever the contents change.
        // The captured channel stays alive as long as this callback.
        const auto showNewest = [this, channel](const std::string& contents) {
            mSummary->SetText(AsTyped(CutAfter(contents, maxSummaryLength)));
            mTime->SetText(channel->TimeString);
        };
        // Both subscriptions belong to the current binding. If they outlived it, a reused cell
        // would go on showing the news of its former channel.
        channel->ContentsString.Subscribe({this, showNewest}).AddTo(WhileBound());
        channel->ListenedUnreadCount.Subscribe({mUnreadCount, &UIRedPointDigital::SetDigital}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnClicked(); });
        node("mCheckBoxNode", mCheckBox)("mCheckBoxNode/CheckedMark", mCheckedMark);
        node("Head/mHeadPos", mHead)("Head/mUnRead", mUnreadCount);
        node("Texts/Top/mChannelNameText", mName)("Texts/Top/mChannelMarkIcon", mModeratorMark);
        node("Texts/Top/mTimeText", mTime)("Texts/mSummaryText", mSummary);
    }

    Ref<ChatChannelGroupHead> mHead;
    Ref<Node> mCheckBox, mCheckedMark, mModeratorMark;
    Ref<StyledText> mName, mTime, mSummary;
    Ref<UIRedPointDigital> mUnreadCount;
};

// Does nothing without a context, so results of lookups and requests can be passed on unchecked.
void OpenPage(const Ref<ChatContext>& context) {
    if (context) Systems().Chat()->ShowChatPage(context);
}

}  // namespace

void ChatChannelFragment::OnBind(Binder& node) {
    node("Content/mChannelTableView", mChannels)("Content/mLblEmptyTip", mEmptyHint);
    node("mChannelNodeBar", mNormalBar);
    node("mChannelNodeBar/mContactModBtn", &ChatChannelFragment::OnClickContactMod);
    node("mChannelNodeBar/mEditChannelBtn", [this] { OpenEditMode(true); });
    node("mChannelNodeBar/mCreateChannelBtn", &ChatChannelFragment::OnClickCreate);
    node("mFootEditorBar", mEditBar)("mFootEditorBar/mCheckedAll", mCheckAll);
    node("mFootEditorBar/mCancelEditBtn", [this] { OpenEditMode(false); });
    node("mFootEditorBar/mDeleteBtn", mDeleteButton, &ChatChannelFragment::OnClickDelete);
}

void ChatChannelFragment::OnInitializeComponent() {
    mCheckAll->Changed.AddListener({this, &ChatChannelFragment::OnCheckAll});
    MessageBroker::Receive<ChannelDataChangedMessage>({this, [this](const auto&) { RefreshChannels(); }})
        .AddTo(Disposables());
    // The messages tell of later changes, so the first list has to be fetched here.
    RefreshChannels();
}

// Must follow each change of mChecked. The grey button is a hint: OnClickDelete still checks for
// an empty selection itself.
void ChatChannelFragment::ShowChecked() {
    mChannels->RefreshDisplay();
    ImageExtension::SetGrayForUI(mDeleteButton, mChecked.empty());
}

void ChatChannelFragment::RefreshChannels() {
    const RefList<ChannelModel> channels = Systems().Chat()->Channel.GetChannelList(listedTypes);
    mEmptyHint->SetActive(channels.empty());
    // The callback reads mIsEditMode and mChecked when a row is shown, not when the list is built.
    // So a redraw is enough after a change of either.
    ShowRows<ChatChannelCell>(mChannels, channels, [this](ChatChannelCell& cell, const Ref<ChannelModel>& channel) {
        cell.OnClicked = {this, [this, channel] { OnClickChannel(channel); }};
        cell.SetData(channel, mIsEditMode, mChecked.contains(channel->ChannelID));
    });
}

void ChatChannelFragment::OnClickChannel(const Ref<ChannelModel>& channel) {
    if (!mIsEditMode) return OpenPage(Systems().Chat()->Channel.GetChannelContext(channel->ChannelID));
    // Erasing returns 0 if the id wasn't there, and then it is inserted. So each click switches
    // the mark.
    if (!mChecked.erase(channel->ChannelID)) mChecked.insert(channel->ChannelID);
    ShowChecked();
}

// ---- leaving several channels ----

void ChatChannelFragment::OpenEditMode(bool editMode) {
    // Set before the rows are redrawn by OnCheckAll below, as they read it to show or hide their
    // boxes.
    mIsEditMode = editMode;
    mEditBar->SetActive(editMode);
    mNormalBar->SetActive(!editMode);
    mCheckAll->SetChecked(false);
    OnCheckAll(false);  // also if the box was off: single channels may be checked
}

// Starts from an empty set, so unchecking the box also drops the channels that were checked one by
// one. It uses the same types as the list, so no unlisted channel gets checked.
void ChatChannelFragment::OnCheckAll(bool isOn) {
    mChecked.clear();
    if (isOn)
        for (const Ref<ChannelModel>& channel : Systems().Chat()->Channel.GetChannelList(listedTypes))
            mChecked.insert(channel->ChannelID);
    ShowChecked();
}

void ChatChannelFragment::OnClickDelete() {
    if (mChecked.empty()) return ToastOf("pls_choose_channel_to_del");
    // If leaving fails, edit mode and the checks stay, and the player can try again.
    const Callback<bool> onLeft(this, [this](bool isSuccess) {
        if (isSuccess) OpenEditMode(false);
    });
    const auto leave = [this, onLeft] {
        // The ids are copied when he confirms, not when the question opens.
        Systems().Chat()->NetManager.NetRequestQuitChatRooms({mChecked.begin(), mChecked.end()}, onLeft);
    };
    UIManager::CreateConfirmAlert(Lang::GetString(105350), {this, leave});  // "Leave these groups? Their messages..."
}

// ---- creating rooms ----

void ChatChannelFragment::OnClickCreate() {
    const Ref<PlayerChooseListView> picker = Systems().Chat()->ShowCreateChannelView(Lang::GetString(Lang::Chat));
    picker->SelectMode = EnumSelectMode::Unlimited;
    picker->OnChooseConfirm = {this, &ChatChannelFragment::OnPlayersChosen};
}

void ChatChannelFragment::OnPlayersChosen(Ptr<PlayerChooseListView> view,
                                          const PlayerChooseListView::Players& players) {
    if (players.empty()) return ToastOf(Lang::ChooseAPlayer);
    // The picker may be closed before the answer comes, so it is held weakly. The room opens even
    // then, and a failed request without a room still closes the picker.
    const auto onRoom = [view = Weak<PlayerChooseListView>(view)](const Ref<ChatContext>& room) {
        if (const Ref<PlayerChooseListView> picker = view.Lock()) picker->Close();
        OpenPage(room);
    };
    Systems().Chat()->Channel.CreateChatChannelRoom(PlayerChooseListView::UidsOf(players), onRoom);
}

void ChatChannelFragment::OnClickContactMod() {
    // The chat is requested once he confirms, and its page opens with the answer.
    const auto ask = [this] { Systems().Chat()->Channel.StartChatWithGM({this, &OpenPage}); };
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString(164405), {this, ask});  // "Ask a moderator for help? He..."
}

}  // namespace Chat
