/*
 * Lists the offers and handles a press on one of them. Showing the tab begins the list anew, a
 * drag that ends at the bottom asks for the next page, and each change of the activity's offers
 * redraws the rows. A press goes to OnClickCell, which checks his materials and asks him to
 * confirm, and then to Accept, which checks the limit and sends the request. His own offers take
 * the same path, but skip both checks.
 */
#include "activities/games/ghostrichman/ActivityGhostRichmanExchangeView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/ghostrichman/ActivityGhostRichman.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanDialogs.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace GhostRichman {

namespace {

class ActivityGhostRichmanExchangeCell : public UIItem {
public:
    Callback<> ClickAction;

    void Binding(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer) {
        const bool isKnown = !offer->PlayerUid.empty();  // an offer may come without its player
        // Without a uid the head gets the player "0" with picture -1, and the name is set to
        // empty, so that a row used before for another offer doesn't keep its player.
        mHead->SetPlayerInfo(isKnown ? offer->PlayerUid : "0", isKnown ? offer->PlayerPic : -1);
        mPlayerName->SetText(isKnown ? AsTyped(offer->PlayerName) : "");
        ShowMaterial(*mFrom, offer->FromMaterial);
        ShowMaterial(*mTo, offer->ToMaterial);
        mButton->SetStyle(offer->IsSelf ? ButtonStyleEnum::SmallTextButtonRed : ButtonStyleEnum::SmallTextButtonBlue);
        mButton->SetButtonText(Lang::GetString(offer->IsSelf ? "jika_43" : "jika_8"));  // "Take back", "Swap"
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mHead)("mPlayerName", mPlayerName)("From/mFromNode", mFrom)("To/mToNode", mTo);
        // Bound once, but ClickAction is looked up at the press. A row that is filled again
        // therefore acts on the offer it shows now.
        node("mBtn", mButton, [this] { ClickAction(); });
    }
    static void ShowMaterial(ItemCardWithNumber& card, const Ref<ActivityGhostRichmanMaterial>& material) {
        constexpr float cardSide = 68;
        card.SetContextScaleSize({cardSide, cardSide});
        card.SetContext(material);
    }

    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mPlayerName;
    Ref<ItemCardWithNumber> mFrom, mTo;
    Ref<StyledButton> mButton;
};

}  // namespace

ActivityGhostRichmanExchangeView::ActivityGhostRichmanExchangeView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

// Tells him the reason itself when it returns false, so a caller has nothing more to do than stop.
bool ActivityGhostRichmanExchangeView::CheckAlliance() {
    if (Me().IsInAlliance()) return true;
    UIManager::CreateConfirmAlert(Lang::GetString("jika_20"));  // "Join an alliance to make offers of your own..."
    return false;
}

void ActivityGhostRichmanExchangeView::OnBind(Binder& node) {
    node("mTabView", mOffers)("mTabView/mNoTips", mNoOffers);
}

// Only subscribes and sends no request, as OnShow does that each time the tab appears.
void ActivityGhostRichmanExchangeView::OnInitializeComponent() {
    const auto loadMore = [this] {
        if (mOffers->IsContentBottom(0)) mActivity->CmdGetExchangePanel(/*isNew=*/false);
    };
    mOffers->onTableViewEndDrag.AddListener({this, loadMore});
    mActivity->Offers.Changed.Subscribe({this, &ActivityGhostRichmanExchangeView::RefreshView}).AddTo(Disposables());
}

void ActivityGhostRichmanExchangeView::OnShow() {
    // The list begins again with its first page, so a scroll position from a longer list wouldn't
    // fit it.
    mOffers->ResetScroll();
    mActivity->CmdGetExchangePanel(/*isNew=*/true);
}

void ActivityGhostRichmanExchangeView::RefreshView() {
    mNoOffers->SetActive(mActivity->Offers.Models.empty());
    const auto bind = [this](ActivityGhostRichmanExchangeCell& cell, const auto& offer) {
        // The reference to the offer is copied into the action, so a confirmation that is still
        // open keeps its offer when the list is replaced meanwhile.
        cell.ClickAction = {this, [this, offer] { OnClickCell(offer); }};
        cell.Binding(offer);
    };
    ShowRows<ActivityGhostRichmanExchangeCell>(mOffers, mActivity->Offers.Models, bind);
}

void ActivityGhostRichmanExchangeView::OnClickCell(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer) {
    const ActivityGhostRichmanGameModel& game = mActivity->GameModel;
    const Callback<> accept{this, [this, offer] { Accept(offer); }};
    // "Do you want to take back your offer?"
    if (offer->IsSelf) return void(UIManager::CreateConfirmAlert(Lang::GetString("jika_44"), accept));
    // ToMaterial is what the other player wants, so it is what he must hand over. If an offer
    // gives one of material 2 for one of material 3, he needs at least one of 3, and the question
    // names 3 before 2. A material that the model doesn't find counts as one he lacks.
    const auto ownMaterial = game.Material(offer->ToMaterial->Id);
    if (!ownMaterial || ownMaterial->Count.Value() < offer->ToMaterial->Count.Value())
        return void(UIManager::CreateConfirmAlert(Lang::GetString("jika_21")));  // "You don't have that material."
    // "Do you want to give a {0} for a {1}? You can accept {2}..."
    UIManager::CreateConfirmAlert(
        Lang::GetString("jika_22", offer->ToMaterial->Name(), offer->FromMaterial->Name(), game.BuyRange.Left()),
        accept);
}

void ActivityGhostRichmanExchangeView::Accept(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer) {
    // The limit is read after he has confirmed, not at the press, so it is the current one. With 5
    // used of 5, the question tells him that 0 are left, and confirming brings the message below
    // instead of a request.
    const Quota& accepted = mActivity->GameModel.BuyRange;
    // The same request takes back an offer of his own, which needs no room in the limit.
    if (accepted.Left() > 0 || offer->IsSelf) return mActivity->CmdBuyMaterial(offer);
    UIManager::CreateConfirmAlert(Lang::GetString("jika_29", accepted.Most));  // "You have accepted {0}..."
}

}  // namespace GhostRichman
