/*
 * Fills an exchange page of two places with pieces of equipment, on top of SwitchPage, whose hooks
 * it overrides. OnPlace lets the player choose a piece into mPieces, and ShowPlaces brings both up
 * to date and answers whether both are there. OnPreview and OnSwitch use the two pieces without
 * asking again, so they need a ShowPlaces that answered true.
 */
#include "activities/equipswitch/AirplaneEquipSwitchView.h"

#include "activities/equipswitch/AirplaneEquipSwitchActivity.h"
#include "activities/equipswitch/AirplaneEquipSwitchSelectView.h"
#include "activities/equipswitch/StrengthenLevel.h"
#include "activities/framework/ActivitySystem.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "ui/ViewParts.h"

namespace EquipSwitch {

// A piece with its name, or an empty place for one.
class AirplaneEquipCardMiddle : public UIItem {
public:
    AirplaneEquipCardMiddle() { SetAsset("activity"); }

    void SetData(const Ref<AirplaneEquipInfo>& piece) {
        // Either the piece shows or the icon for adding one. The same card is filled again and
        // again, so each call sets every part, and an empty place clears the old name.
        mNode->SetActive(piece.WasSet());
        mAddIcon->SetActive(!piece);
        mLblName->SetText(piece ? piece->Name() : "");
        mEquipIcon->SetData(piece);
        mEquipIcon->SetScaleByValue(144);
    }

private:
    void OnBind(Binder& node) override {
        node("mNode", mNode)("mNode/mEquipIcon", mEquipIcon)("mNode/mLblName", mLblName)("mAddIcon", mAddIcon);
    }

    Ref<Node> mNode, mAddIcon;
    Ref<AirplaneInfoEquipCell> mEquipIcon;
    Ref<StyledText> mLblName;
};

namespace {

// Describes one side of the preview: the piece's card, its level now, and the level it gets from
// the other piece. With levels 10 and 40, the side of the first shows 10 beside what
// LevelTakenOver makes of 40 at this rate.
SwitchPreview::Side SideOf(const Ref<AirplaneEquipInfo>& piece, const AirplaneEquipInfo& other, double rate) {
    // Runs only when the preview builds its view, so it holds the piece by value.
    const auto showCard = [piece](UIContainer& view, Ptr<Node> node) {
        view.AddSubitemToNode<AirplaneEquipCardMiddle>(node)->SetData(piece);
    };
    return {showCard,
            {{Lang::GetString("hero_switch_level"), piece->StrengthenLevel.Value(),
              LevelTakenOver(other.StrengthenLevel.Value(), rate)}}};
}

}  // namespace

AirplaneEquipSwitchView::AirplaneEquipSwitchView()
    : SwitchPage(GetActivity<AirplaneEquipSwitchActivity>()), mActivity(GetActivity<AirplaneEquipSwitchActivity>()) {
    SetAsset("activity");
}
// Defined here because the header only declares AirplaneEquipCardMiddle, while destroying mCards
// needs the whole class.
AirplaneEquipSwitchView::~AirplaneEquipSwitchView() = default;

void AirplaneEquipSwitchView::OnBind(Binder& node) {
    SwitchPage::OnBind(node);
    node("Places/Place{0}/Card", mCards, 2);
}

void AirplaneEquipSwitchView::OnInitializeComponent() {
    // The texts are set before the base class initializes, so that it can already use them.
    mSwitch->Texts = {.Missing = "166068", .Ways = {"166070", "166071"}, .Rate = "<color=#4AFF52FF>{0}%</color>"};
    SwitchPage::OnInitializeComponent();
}

// A piece that he has no more leaves its place empty.
bool AirplaneEquipSwitchView::ShowPlaces() {
    for (int32_t place = 0; place < 2; ++place) {
        Ref<AirplaneEquipInfo>& piece = mPieces[place];
        // Looked up again by its Uuid, since the piece may have changed since it was chosen. The
        // result goes back into mPieces through the reference, so the preview and the exchange
        // work with the same piece as the card.
        if (piece) piece = Systems().Airforce()->EquipCtr.GetInfoForCurAirplaneEquipsDict(piece->Uuid);
        mCards[place]->SetData(piece);
    }
    return mPieces[0] && mPieces[1];
}

void AirplaneEquipSwitchView::OnPlace(int32_t place) {
    // 1 - place is the other place: 1 for 0, and 0 for 1. Its piece, if there is one, decides what
    // can be chosen here.
    const RefList<AirplaneEquipInfo> pieces = mActivity->Candidates(mPieces[1 - place]);
    if (pieces.empty()) return UIManager::CreateToast(Lang::GetString(166077));
    AirplaneEquipSwitchSelectView::Open(pieces, {this, [this, place](Ref<AirplaneEquipInfo> piece) {
                                                     mPieces[place] = piece;
                                                     RefreshView();
                                                 }});
}

void AirplaneEquipSwitchView::OnPreview(bool isPerfect) {
    const double rate = mActivity->Terms.Of(isPerfect).Rate;
    // Each side gets the other's piece as its second argument, because the levels cross over.
    SwitchPreview::Open(isPerfect, {SideOf(mPieces[0], *mPieces[1], rate), SideOf(mPieces[1], *mPieces[0], rate)});
}

void AirplaneEquipSwitchView::OnSwitch(bool isPerfect) {
    mActivity->SendSwitchCommand(isPerfect, *mPieces[0], *mPieces[1]);
}

}  // namespace EquipSwitch
