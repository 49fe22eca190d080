/*
 * Lets the player write a gift letter and send it. Opening stores the item that pays and, if a
 * name is given, a first recipient. The two pickers then report to OnPlayersChosen and
 * OnGiftChosen, and both end in RefreshGift, which decides whether the send button works.
 * OnClickSend compares the stock with the number of recipients and asks for confirmation before
 * Send passes everything to the mail controller. mRecipients and the text of mRecipientNames stand
 * for the same people, so they have to change together.
 */
#include "social/mail/views/MailWriteView.h"

#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/ItemIds.h"
#include "engine/text/Join.h"
#include "engine/text/Utf.h"
#include "social/chat/views/PlayerChooseListView.h"
#include "social/mail/views/MailViews.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

// In UTF-16 units. It limits the joined names alone, without the count that NamesOf puts before
// them.
constexpr size_t maxNamesLength = 20;

// Chooses one of the things that he can give away.
class MailGiftChooseView : public UIAlertBody {
public:
    Callback<Ref<ItemPresenterInfo>> ItemClickCallBack;

private:
    void OnBind(Binder& node) override {
        node("Frame/mInfoList", mGifts);
        node("Frame/mLblEmpty", mEmptyHint);
    }
    void OnInitializeComponent() override {
        const auto gifts = Bag().GetBagItemsAsMailGift();
        mEmptyHint->SetActive(gifts.IsEmpty());
        mGifts->SetActive(!gifts.IsEmpty());
        ShowRows<ItemCardWithNumber>(mGifts, gifts, [this](ItemCardWithNumber& card, const Ref<ItemInfo>& gift) {
            card.SetContext(gift);
            const auto onClick = [this, gift] {
                // The callback is a member of this alert, so it is called before the alert closes.
                ItemClickCallBack(gift);
                CloseAlert();
            };
            card.Presenter()->SetClickListener({this, onClick});
        });
    }

    Ref<TableView> mGifts;
    Ref<Node> mEmptyHint;
};

}  // namespace

void MailWriteView::Open(int32_t itemId, const std::string& toName, const std::string& uid) {
    UIManager::CreateActionBarView<MailWriteView>()->ShowView(itemId, toName, uid);
}

void MailWriteView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Mail));
}

void MailWriteView::OnBind(Binder& node) {
    node("To/Row/mInputName", mRecipientNames);
    node("To/Row/mBtnChoosePlayer", &MailWriteView::OnClickChoosePlayer);
    node("Letter/mInputContent", mLetter);
    // The rows read ItemClickCallBack when they are pressed, so it can be set after the alert has
    // opened.
    node("Gift/mNodeItem",
         [this] { OpenAlert<MailGiftChooseView>()->ItemClickCallBack = {this, &MailWriteView::OnGiftChosen}; });
    node("Gift/mNodeItem/mNodeItemDefault", mNoGift);
    node("Gift/mNodeItem/Card", mGiftCard);
    node("Gift/mLblItemName", mGiftName);
    node("mLblDesc", mLettersLeft);
    node("Bottom/mBtnSend", mSendButton, &MailWriteView::OnClickSend);
}

void MailWriteView::OnInitializeComponent() {
    // Names typed here would not reach mRecipients, so the field takes its text only from ShowView
    // and OnPlayersChosen.
    mRecipientNames->SetInteractable(false);
    mLetter->SetText(Lang::GetString(101383));      // "For you, with my best wishes!"
    mGiftCard->Presenter()->SetClickActive(false);  // the slot below it takes the press
}

bool MailWriteView::IsForAlliance() const { return mLetterItemId == ItemIds::AllianceGiftLetter; }

void MailWriteView::ShowView(int32_t itemId, const std::string& toName, const std::string& uid) {
    mLetterItemId = itemId;
    // Without a name mRecipients stays empty, and the send button is off until the picker has
    // filled it.
    if (!toName.empty()) {
        mRecipientNames->SetText(toName);
        mRecipients.push_back(uid);
    }
    // RefreshGift doesn't touch the name, so this text stays until OnGiftChosen replaces it.
    mGiftName->SetText(Lang::GetString("item_not_fond"));  // "Unknown item"
    // "Alliance gift letters left: {0:N0}", "Gift letters left: {0:N0}"
    mLettersLeft->SetText(Lang::GetString(IsForAlliance() ? 101013 : 101382, Bag().GetItemCount(itemId)));
    RefreshGift();
}

void MailWriteView::RefreshGift() {
    mSendButton->SetInteractable(!mRecipients.empty() && mGift);
    mNoGift->SetActive(!mGift);
    mGiftCard->Root()->SetActive(mGift != nullptr);
    if (!mGift) return;
    const auto recipients = static_cast<int64_t>(mRecipients.size());  // each gets one
    mGiftCard->SetNumberVisible(recipients > 0);
    // The number is what the letter would use up, but not more than he has: 5 recipients and 3
    // pieces show 3, and OnClickSend then refuses.
    mGiftCard->SetCommonNumber(std::min(recipients, mGift->Count.Value()));
}

// ---- to whom ----

void MailWriteView::OnClickChoosePlayer() {
    using namespace Chat;
    const Ref<PlayerChooseListView> picker = PlayerChooseListView::Open();
    if (!picker) return;
    using Tab = PlayerChooseListView::EnumTabType;
    picker->OnChooseConfirm = {this, &MailWriteView::OnPlayersChosen};
    picker->SetBtnConfirmText(Lang::GetString("confirm"));
    picker->SelectMode = IsForAlliance() ? EnumSelectMode::Unlimited : EnumSelectMode::OverlaySelect;
    // FriendList has only the members of his alliance. It leaves out those whom he has chosen before, although the new
    // choice replaces them.
    picker->InitAllianceMemberChooseView(Lang::GetString(Lang::Mail), IsForAlliance() ? Tab::FriendList : Tab::All,
                                         IsForAlliance() ? mRecipients : std::vector<std::string>());
}

void MailWriteView::OnPlayersChosen(Ptr<Chat::PlayerChooseListView> picker,
                                    const RefList<Chat::PlayerChooseListViewCellModel>& players) {
    if (picker) picker->Close();
    // The new choice replaces the old one, and an empty choice turns the send button off again.
    // The gift stays as it was.
    mRecipients = Chat::PlayerChooseListView::UidsOf(players);
    mRecipientNames->SetText(NamesOf(players));
    RefreshGift();
}

// Nobody gives an empty text, and a single name is returned whole, however long it is. From two
// players on, the number comes first: Ann and Bob give "(2)Ann;Bob". As soon as the joined names
// are longer than the limit they are cut and the loop ends, but the number still counts all the
// players.
std::string MailWriteView::NamesOf(const RefList<Chat::PlayerChooseListViewCellModel>& players) {
    if (players.size() <= 1) return players.empty() ? "" : players.front()->Name;
    std::string names;
    for (const auto& player : players) {
        names += (names.empty() ? "" : ";") + player->Name;
        if (Utf16Length(names) <= maxNamesLength) continue;
        names = WorldMapSpec::FormattedStringByLength(names, maxNamesLength);
        break;
    }
    return Format("({0}){1}", players.size(), names);
}

// ---- what ----

void MailWriteView::OnGiftChosen(const Ref<ItemPresenterInfo>& gift) {
    mGift = gift;
    mGiftCard->SetContext(gift);
    mGiftName->SetText(gift->Name());
    RefreshGift();
}

void MailWriteView::OnClickSend() {
    if (mRecipients.empty() || !mGift) return;
    // With 3 letters that are also the gift, one is set aside: 2 recipients pass, and 3 are
    // refused.
    const int32_t used = mGift->Id == mLetterItemId ? 1 : 0;  // he may give away letters, but not the one that pays
    if (mGift->Count.Value() - used < static_cast<int64_t>(mRecipients.size()))
        return void(UIManager::CreateConfirmAlert(Lang::GetString(101014)));  // "You don't have that many of this..."
    // "Send {0} to {1}?"
    UIManager::CreateConfirmAlert(Lang::GetString(101385, mGift->Name(), AsTyped(mRecipientNames->GetText())),
                                  {this, &MailWriteView::Send});
}

void MailWriteView::Send() {
    // For an alliance the text of the names may be cut, so only the uids carry the full list.
    const std::string uids = IsForAlliance() ? Join(mRecipients, ",") : "";  // for one recipient the name is enough
    // The window keeps its contents until the controller calls back, and only then closes.
    const auto onSent = [this] {
        ToastOf(101384);  // "Your gift was sent."
        Close();
    };
    // Without a count each of them gets one.
    Controller().SendMailGiftSendCommand(mRecipientNames->GetText(), mLetterItemId, mGift->Id, mLetter->GetText(), uids,
                                         /*giftCount=*/0, {this, onSent});
}

}  // namespace Mail
