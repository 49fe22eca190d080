/*
 * Puts a number, and in one kind a name, beside an ItemPresenter, and builds rows of such cards.
 * BindCard finds the place and the label, OnInitializeComponent then makes the presenter in that
 * place, and SetContext hands it the thing. Most cards subscribe to the thing's Count and rewrite
 * their label when it changes; the subscription sits in the card's disposables, which are cleared
 * before another is made. ItemCardWithAmount instead takes the count once. RewardCardRow keeps its
 * cards from one list to the next and only adds or removes the difference.
 */
#include "ui/items/ItemCards.h"

#include "app/localization/Lang.h"
#include "city/items/ItemSpec.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/style/StyledText.h"
#include "ui/windows/RewardLists.h"

void NumberedCard::BindCard(Binder& node, std::string_view presenter, std::string_view amount) {
    node(presenter, mCardPlace);
    node(amount, mCount);
}

void NumberedCard::OnInitializeComponent() { mItemPresenter = AddSubitemToNode<::ItemPresenter>(mCardPlace); }

// The card's own node and the presenter in it are sized separately; with just the first, the
// picture would keep its old size.
void NumberedCard::SetContextScaleSize(Vector2 size) {
    SetCardSize(Root(), size);
    mItemPresenter->SetSize(size);
}

void NumberedCard::SetNumberVisible(bool visible) { mCount->SetActive(visible); }
void NumberedCard::SetCommonNumber(const std::string& number) { mCount->SetText(number); }

// Ends two subscriptions: the card's own, which writes the number, and those of the picture inside
// the presenter. Both stay on screen as they were last shown.
void NumberedCard::EndBinding() {
    ClearDisposable();
    mItemPresenter->Unbinding();
}

// ---- with its number ----

void ItemCardWithNumber::OnBind(Binder& node) {
    node("Container", mScaledPart);
    BindCard(node, "Container/itemPresenter", "Container/txtCardAmount");
}

void ItemCardWithNumber::SetContext(const Ref<ItemPresenterInfo>& data, EnumPresenterStyle style) {
    mItem = data;
    mItemPresenter->SetContext(data, style);
    // Takes the size of the card's own node, so SetContextScaleSize has to come before SetContext
    // to have its size used here.
    mItemPresenter->SetSize(GetSize());
    // Comes after the presenter has its thing, because ShowCount looks into the presenter for a
    // hero card.
    UpdateNumber();
}

// Goes back to the plain number, dropping a condition set by SetConditionNumber. A count of 0 at
// this moment hides the label, and without a thing nothing is followed.
void ItemCardWithNumber::UpdateNumber() {
    ClearDisposable();
    SetNumberVisible(mItem && mItem->Count.Value() > 0);
    if (mItem) mItem->Count.Subscribe({this, &ItemCardWithNumber::ShowCount}).AddTo(Disposables());
}

void ItemCardWithNumber::ShowCount(int64_t count) {
    mItemPresenter->PlayUseAni();
    const int32_t multiple = mItem->Multiple;
    // With a count of 3 and a Multiple of 2 the label reads "3*2" in green; with a Multiple of 0
    // it is a plain "3" without a colour override.
    SetMultipleNumber(multiple, multiple > 0 ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::None);
    // The number stands where a hero's rank would.
    if (Ptr<HeroCardSmall> hero = mItemPresenter->GetItemView<HeroCardSmall>())
        if (ItemSpec::IsDisplayItemNumber(*mItem))
            hero->SetHeroCardSmallState(EnumHeroSmallCardStyle::BorderIconNoRank);
}

void ItemCardWithNumber::SetNumberPos(Vector3 pos) { mCount->GetNode()->SetLocalPosition(pos); }
void ItemCardWithNumber::SetCardAmountFontSize(int32_t size) { mCount->SetFontSize(size); }

// Colours the count alone by tags inside the text, so that in "0/5" the 0 can be red while the
// rest keeps the label's colour. Styles other than Green and Warning give plain digits.
std::string ItemCardWithNumber::CountText(EnumTextStyleColorOverride color) const {
    const int64_t count = mItem->Count.Value();
    if (color == EnumTextStyleColorOverride::Green) return Format(GreenColor, count);
    if (color == EnumTextStyleColorOverride::Warning) return Format(RedColor, count);
    return std::to_string(count);
}

// Replaces whatever followed the count before, as two subscriptions would overwrite each other's
// text. It needs a thing, so SetContext must come first; a later SetContext undoes it. The label
// is shown even for a count of 0, since "0/5" still tells something.
void ItemCardWithNumber::FollowCount(const Callback<int64_t>& show) {
    SetNumberVisible(true);
    ClearDisposable();
    mItem->Count.Subscribe(show).AddTo(Disposables());
}

void ItemCardWithNumber::SetConditionNumber(int64_t needNumber) {
    const auto show = [this, needNumber](int64_t count) {
        SetCommonNumber(Format("{0}/{1}", CountText(), needNumber));
        // For a need of 5, a count of 4 is gray and 5 is not. It is set at every change, so the
        // card regains its colours once there is enough.
        mItemPresenter->SetGray(count < needNumber);
    };
    FollowCount({this, show});
}

void ItemCardWithNumber::SetConditionNumber2(int64_t needNumber) {
    using enum EnumTextStyleColorOverride;
    const auto show = [this, needNumber](int64_t count) {
        SetCommonNumber(Format("{0}/{1}", CountText(count > 0 ? None : Warning), needNumber));
    };
    FollowCount({this, show});
}

void ItemCardWithNumber::SetConditionNumber(int64_t needNumber, EnumTextStyleColorOverride colorStyle) {
    // A need below 1 leaves out the second part: a count of 3 gives "3" for a need of 0, and "3/5"
    // for 5.
    SetCommonNumber(Format(needNumber < 1 ? "{0}" : "{0}/{1}", CountText(colorStyle), needNumber));
}

void ItemCardWithNumber::SetConsumeNumber(int64_t consumeNumber, EnumTextStyleColorOverride colorStyle) {
    // The order is the reverse of the condition's: what is consumed stands first, then the count.
    // Consuming 0 with a count of 3 gives just "3".
    SetCommonNumber(Format(consumeNumber < 1 ? "{1}" : "{0}/{1}", consumeNumber, CountText(colorStyle)));
}

void ItemCardWithNumber::SetMultipleNumber(int32_t multiple, EnumTextStyleColorOverride color) {
    SetCommonNumber(Format(multiple < 1 ? "{0}" : "{0}*{1}", CountText(), multiple));
    mCount->SetColorOverride(color);
}

void ItemCardWithNumber::SetSelectCallback() {
    const auto onClick = [this](Ptr<::ItemPresenter>) { OnSelect(); };
    mItemPresenter->SetClickListener({this, onClick});
}

// ---- a gain ----

void ItemCardWithAmount::OnInitializeComponent() {
    // The base makes the presenter, which SetContext uses without a check.
    NumberedCard::OnInitializeComponent();
    mCount->SetColorOverride(EnumTextStyleColorOverride::Green);
}

void ItemCardWithAmount::SetContext(const Ref<ItemPresenterInfo>& info, EnumPresenterStyle style) {
    // Without a thing the text is emptied, so that a card used again doesn't keep the last gain
    // beside an empty place.
    SetCommonNumber(info ? Format("+{0}", info->Count.Value()) : "");
    mItemPresenter->SetContext(info, style);
}

void ItemCardWithAmount::SetAmoutTextStyle(TextStyleEnum textStyle) {
    // The green override from OnInitializeComponent is lifted first, to let the new style's own
    // colour show.
    mCount->SetColorOverride(EnumTextStyleColorOverride::None);
    mCount->SetStyle(textStyle);
}

// ---- with its name ----

void ItemCardWithNameAndNumber::OnBind(Binder& node) {
    BindCard(node, "Holder/itemPresenter", "Holder/txtCardAmount2");
    node("Holder/txtCardName", mName);
}

void ItemCardWithNameAndNumber::SetContext(const Ref<ItemPresenterInfo>& data, EnumPresenterStyle style) {
    // Stands before the check for a thing, so that a card given null also stops following its
    // former one.
    ClearDisposable();
    mItemPresenter->SetContext(data, style);
    mItemPresenter->SetSize({120, 120});
    mName->SetActive(static_cast<bool>(data));
    // Hidden until the subscription reports a count; the callback then decides whether this kind
    // of thing shows a number at all.
    SetNumberVisible(false);
    if (!data) return;
    mName->SetText(data->Name());
    auto show = [this, info = data.Raw()](int64_t count) {
        SetCommonNumber(count);
        SetNumberVisible(ItemSpec::IsDisplayItemNumber(*info));
    };
    data->Count.Subscribe({this, show}).AddTo(Disposables());
}

// ---- with its number below ----

void ItemCardWithNumberCentered::SetContext(const Ref<ItemPresenterInfo>& info, EnumPresenterStyle style) {
    // Null changes nothing: the card goes on showing and following what it had.
    if (!info) return;
    ClearDisposable();
    mItemPresenter->SetContext(info, style);
    // The presenter fills its place in the template, whatever the size of the picture's own card.
    mItemPresenter->SetSize(mCardPlace->Size());
    info->Count.Subscribe({this, [this](int64_t count) { SetCommonNumber(count); }}).AddTo(Disposables());
}

// ---- a row of them ----

void RewardCardRow::SetRewards(const ItemPresenterInfoList& rewards, float side, size_t maxCount) {
    // The last cell goes first and is made anew below if needed, so it is added after any cards
    // this call adds.
    if (Ref<UIItem> old = std::exchange(mMore, nullptr)) DestoryItem(old);
    const size_t count = MoreItemCell::CardsBefore(rewards.size(), maxCount);
    // Going from 5 cards to 3 destroys the last two and gives the first three new things; going
    // back to 5 makes two more.
    while (mCards.size() > count) {
        DestoryItem(mCards.back());
        mCards.pop_back();
    }
    while (mCards.size() < count) mCards.push_back(AddSubitemToNode<ItemCardWithNumber>());
    for (size_t i = 0; i < count; ++i) {
        // The size goes first, as SetContext sizes the presenter by the card.
        mCards[i]->SetContextScaleSize({side, side});
        mCards[i]->SetContext(rewards[i]);
    }
    if (count < rewards.size()) AddMoreCell(rewards, side);
}

void RewardCardRow::AddMoreCell(const ItemPresenterInfoList& rewards, float side) {
    Ref<MoreItemCell> moreCell = AddSubitemToNode<MoreItemCell>();
    moreCell->SetItemList(rewards);
    // Copied into the cell here, so a later change of OnMore doesn't reach a cell that already
    // exists.
    moreCell->OnOpen = OnMore;
    moreCell->SetSize({side, side});  // also scales what is in it
    SetCardSize(moreCell->Root(), {side, side});
    mMore = moreCell;
}

// Marks the cards that exist now. SetRewards clears the mark through each presenter's SetContext,
// so this has to follow it.
void RewardCardRow::SetGot(bool isGot) {
    for (const Ref<ItemCardWithNumber>& card : mCards) card->ItemPresenter()->SetGot(isGot);
}
