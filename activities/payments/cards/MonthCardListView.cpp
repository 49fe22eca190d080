/*
 * Shows the month cards on sale as pages to turn, each with its picture, state, discount and list
 * of perks, above one shared button that serves the page in view. The activity supplies the cards,
 * while a fixed table here supplies their looks by id, and the server's gifts decide which of the
 * table's perks are listed. A page follows its own card's changes; turning pages goes through
 * ShowButtonsOf, which moves the shared button to the new card and hides the arrows at the ends.
 */
#include "activities/payments/cards/MonthCardListView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/payments/cards/CardActivities.h"
#include "activities/payments/cards/CardButton.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"
#include "ui/lists/UICenterTableViewCtrl.h"

namespace Cards {

namespace {

// ---- what a card brings ----

struct MonthCardItemCellModel {
    // KeyStr is only the stem of the text keys: "b_muchgold" becomes "b_muchgold_name",
    // "b_muchgold_des" and "b_muchgold_item".
    const char *KeyStr, *IconStr;
    std::optional<EnumRewardType> Gift;  // the daily gift that the texts mention

    // Empty if there is none: not every perk has an "_item", the number at the end of its row.
    std::string Text(const char* ending, const ItemPresenterInfo* gift) const {
        // A text may use the gift's count as {0} and its name as {1}. With a gift of 60 gold, {0}
        // becomes 60; without a gift it becomes 0 and the name is empty.
        return Format(Lang::Find(std::string(KeyStr) + ending), gift ? gift->Count.Value() : 0,
                      gift ? gift->Name() : "");
    }
    bool Shines() const {
        constexpr std::string_view shining[] = {"b_secondbuildqueue", "b_secondsciencequeue", "b_pvespeed",
                                                "b_pvpspeed", "b_shopoff"};
        // The list holds string_views, so KeyStr is compared by its characters and not by its
        // address.
        return std::ranges::count(shining, KeyStr) > 0;
    }
};

struct CardLook {
    std::string_view id;
    const char *picture, *title, *desc;
    std::vector<MonthCardItemCellModel> perks;
};

// A perk marked with one of these types is listed only while the card's rewards hold that type.
// Perks without a mark are listed in any case.
constexpr auto goldGift = EnumRewardType::R_GOLD, itemGift = EnumRewardType::R_GOODS;

// There are two Builder's Cards: 9006 has the daily gifts, too. 9013 leaves them to the Supply Card, 9014. The server's
// switches decide which are on sale. Ours has only 9006 and 9014, and so no effects for what the others promise.
const CardLook* LookOf(const std::string& id) {
    // Built at the first call and kept from then on, so the pointer that LookOf returns stays
    // valid.
    static const CardLook looks[] = {
        {
            "9006",
            "monthcard_pic1",
            "monthcard_title_1",  // "Builder's Card"
            "monthcard_desc_1",   // "A second builder, and gifts every day."
            {{"b_secondbuildqueue", "monthcard_item1"},
             {"b_secondsciencequeue", "monthcard_item2"},
             {"b_doublereward", "monthcard_item3"},
             {"b_muchspeed", "monthcard_item4", itemGift},
             {"b_muchgold", "monthcard_item5", goldGift},
             {"b_chatbg", "monthcard_item6"}},
        },
        {
            "9007",
            "monthcard_pic2",
            "monthcard_title_2",  // "Warrior's Card"
            "monthcard_desc_2",   // "Your troops march faster and bring home more."
            {{"b_pvespeed", "monthcard_item7"},
             {"b_pvpspeed", "monthcard_item8"},
             {"b_shopoff", "monthcard_item9"},
             {"b_mucharmycrystal", "monthcard_item10"},
             {"b_muchspeedmove", "monthcard_item11"},
             {"b_campmonstertimes", "monthcard_item12"}},
        },
        {
            "9011",
            "monthcard_pic3",
            "162878",  // "Hero's Card"
            "162879",  // "All that your heroes need."
            {{"monthcard_3_1", "monthcard_item13"},
             {"monthcard_3_2", "monthcard_item14"},
             {"monthcard_3_3", "monthcard_item15"},
             {"monthcard_3_4", "monthcard_item16"},
             {"monthcard_3_5", "monthcard_item17"}},
        },
        {
            "9013",
            "monthcard_pic1",
            "monthcard_title_1",  // "Builder's Card"
            "monthcard_desc_1",   // "A second builder, and gifts every day."
            {{"b_secondbuildqueue", "monthcard_item1"},
             {"b_secondsciencequeue", "monthcard_item2"},
             {"b_doublereward", "monthcard_item3"},
             {"b_chatbg", "monthcard_item6"}},
        },
        {
            "9014",
            "monthcard_pic4",
            "164317",  // "Supply Card"
            "164318",  // "Gifts for you every day."
            {{"b_muchspeed", "monthcard_item4", itemGift},
             {"b_muchgold", "monthcard_item5", goldGift},
             {"b_muchmaterial", "monthcard_item19"},
             {"b_muchtraining", "monthcard_item18"}},
        },
    };
    const auto look = std::ranges::find(looks, id, &CardLook::id);
    // An unknown id gives null, and the page then skips the picture, texts and perks but still
    // shows the card's state.
    return look == std::end(looks) ? nullptr : &*look;
}

// Null if the perk's texts mention none, or the server gives none.
const ItemPresenterInfo* GiftOf(const MonthCardItemCellModel& perk, const ItemPresenterInfoList& gifts) {
    // A perk without a gift type equals no reward's type, so it ends with null. If several rewards
    // have the type, the first one supplies the count and name.
    for (const Ref<ItemPresenterInfo>& gift : gifts)
        if (perk.Gift == gift->RewardType) return gift.Raw();
    return nullptr;
}

class MonthCardItemCell : public UIItem {
public:
    // Sets all six parts on each call, even to an empty text or a hidden glow, so nothing of an
    // earlier perk remains when a row is bound again.
    void ShowPerk(const MonthCardItemCellModel& perk, int index, const ItemPresenterInfoList& gifts) {
        const ItemPresenterInfo* gift = GiftOf(perk, gifts);
        // Even rows get "row_back" and odd ones "panel_field". The index counts only the listed
        // perks, so the stripes still alternate when one is left out.
        mBackground->SetSprite(SpriteCollectionManager::GetSprite(index % 2 ? "panel_field" : "row_back"));
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(perk.IconStr));
        mName->SetText(perk.Text("_name", gift));
        mDescription->SetText(perk.Text("_des", gift));
        mValue->SetText(perk.Text("_item", gift));
        mGlow->SetActive(perk.Shines());
    }

private:
    void OnBind(Binder& node) override {
        node("mSprBg", mBackground)("mSprIcon", mIcon)("mGlow", mGlow);
        node("Texts/mLblName", mName)("Texts/mLblDesc", mDescription)("mLblValue", mValue);
    }

    Ref<AdvancedImage> mBackground, mIcon;
    Ref<StyledText> mName, mDescription, mValue;
    Ref<Effect_BtnGlossyLight> mGlow;
};

// ---- a card ----

class MonthCardListCell : public UIItem {
public:
    MonthCardListCell() : mActivity(GetActivity<ActivityMonthCard>()) {}

    // The card must be set before the subscriptions: the discount hands over its current value at
    // once, and UpdateDiscount reads mCard. WhileBound() ends both when the cell is bound to
    // another card. The first RefreshView is called by hand, as RefreshData only reports later
    // changes.
    void Binding(const Ref<MonthCardInfo>& card) {
        mCard = card;
        card->RefreshData.Subscribe({this, &MonthCardListCell::RefreshView}).AddTo(WhileBound());
        mActivity->Info.MonthCardDiscount.Subscribe({this, &MonthCardListCell::UpdateDiscount}).AddTo(WhileBound());
        RefreshView();
    }

private:
    void OnBind(Binder& node) override {
        node("NodeCard/SprCard", mCardPicture)("NodeCard/Texts/mLbl1", mTitle)("NodeCard/Texts/mLbl2", mPromise);
        node("NodeCard/Texts/Lbl3", mState)("NodeCard/Texts/Lbl4", mClaimsLeft);
        node("NodeCard/NodeDiscount", mDiscountBadge)("NodeCard/NodeDiscount/LblDiscount", mDiscount);
        node("NodeList", mPerks);
    }

    void RefreshView() {
        if (const CardLook* look = LookOf(mCard->ExchangeItemId)) {
            mCardPicture->SetHotImageId(look->picture);
            mTitle->SetText(Lang::GetString(look->title));
            mPromise->SetText(Lang::GetString(look->desc));
            // For example, if card 9014 gives only wood, "b_muchspeed" and "b_muchgold" drop out,
            // as their item and gold gifts are missing, and the other two perks stay.
            const auto isGiven = [this](const MonthCardItemCellModel& perk) {
                return !perk.Gift || GiftOf(perk, mCard->Rewards());
            };
            std::vector<MonthCardItemCellModel> perks;
            std::ranges::copy_if(look->perks, std::back_inserter(perks), isGiven);
            const auto bind = [this](MonthCardItemCell& row, const MonthCardItemCellModel& perk, int index) {
                row.ShowPerk(perk, index, mCard->Rewards());
            };
            ShowRows<MonthCardItemCell>(mPerks, perks, bind);
        }
        // A running card shows the days it has left, any other the length of the run it would
        // bring.
        const bool runs = mCard->CheckCardDuring();
        mState->SetText(runs ? Lang::GetString("month_card_running", mCard->GetLeftDays())
                             : Lang::GetString("month_card_des2", mCard->Count));  // "Runs for {0} {0:day|days}"
        mClaimsLeft->SetText(Lang::GetString("month_card_claims", mCard->GetLeftGetRewardCount()));
        mClaimsLeft->SetActive(runs && mCard->HasDailyRewards());
    }

    // The badge needs a discount on this very card and a percentage that reads as a number other
    // than 0. An empty text counts as 0 and hides it, while "50" shows as "-50%". The percentage
    // itself is not watched, so it has to be set before MonthCardDiscount changes.
    void UpdateDiscount() {
        const std::string& percent = mActivity->Info.MonthCardDiscountPercent;
        mDiscountBadge->SetActive(mActivity->IsDiscounted(*mCard) && NumberOrZero<float>(percent) != 0);
        mDiscount->SetText(Lang::GetString(163634, percent));  // "-{0}%"
    }

    const Ref<ActivityMonthCard> mActivity;
    Ref<MonthCardInfo> mCard;
    Ref<UIHotImage> mCardPicture;
    Ref<StyledText> mTitle, mPromise, mState, mClaimsLeft, mDiscount;
    Ref<Node> mDiscountBadge;
    Ref<TableView> mPerks;
};

}  // namespace

// ---- the page ----

MonthCardListView::MonthCardListView() : mActivity(GetActivity<ActivityMonthCard>()) {}

void MonthCardListView::OnBind(Binder& node) {
    // Counts from the page last reported to ShowButtonsOf: on page 0 the right arrow asks for 1.
    // There is no range check here, as the arrows are hidden where no page follows. Each button's
    // handler keeps its own copy of this lambda, which is gone once OnBind returns.
    const auto turnPages = [this](int32_t pages) { mPages->CenterTableView()->SetCurIndex(mShownCard + pages); };
    node("NodeCenter/CenterTableView", mPages);
    node("NodeCenter/BtnLeft", mLeftButton, [turnPages] { turnPages(-1); });
    node("NodeCenter/BtnRight", mRightButton, [turnPages] { turnPages(1); });
    node("BtnBuy", mBuyButton);
}

void MonthCardListView::OnInitializeComponent() {
    // Taken once, so the pages keep their places while the view is open. A claim or purchase may
    // change the order that OfferedCards gives, but that shows only when the view is opened again.
    mCards = mActivity->OfferedCards();
    mPages->BindingComponents();
    ShowRows<MonthCardListCell>(mPages->CenterTableView(), mCards);
    mPages->CenterTableView()->AddCurIndexChangeActionOut({this, &MonthCardListView::ShowButtonsOf});
    // The action above reports changes of the page, so the first page has to be set up by hand.
    ShowButtonsOf(0);
}

// With two cards, page 0 shows only the right arrow and page 1 only the left. With none, index 0
// hides the button and both arrows, and the return keeps mCards[0] from being read. The count is
// signed so that cards - 1 gives -1 then, not a huge number.
void MonthCardListView::ShowButtonsOf(int32_t index) {
    const int32_t cards = static_cast<int32_t>(std::ssize(mCards));
    mBuyButton->SetActive(index < cards);
    mLeftButton->SetActive(index > 0);
    mRightButton->SetActive(index < cards - 1);
    if (index >= cards) return;
    // The arrows count from this page, so it is stored only once the index is known to be in
    // range.
    mShownCard = index;
    mBuyButton->Show(mActivity, mCards[index]);
}

}  // namespace Cards
