/*
 * Shows the two places for pieces of plane equipment and connects them with the activity. A press
 * on a place asks the activity for the pieces that go with the other place and opens the
 * selection, whose result goes to Choose. SideOf describes one piece and its future level for the
 * preview, and OnSwitch sends both pieces. The base class SwitchPage decides when these overrides
 * run.
 */
#include "activities/heroes/equipswitch/AirplaneEquipSwitchView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/equipswitch/AirplaneEquipSwitchActivity.h"
#include "activities/heroes/equipswitch/AirplaneEquipSwitchSelectView.h"
#include "activities/heroes/equipswitch/StrengthenLevel.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace EquipSwitch {

// A piece with its name, or an empty place for one.
class AirplaneEquipCardMiddle : public UIItem {
public:
    // A card can go from filled to empty and back, so both nodes are set each time: null hides the
    // piece and shows the add icon.
    void SetData(const Ref<AirplaneEquipInfo>& piece) {
        constexpr float iconSide = 144;
        mPiecePart->SetActive(piece != nullptr);
        mAddIcon->SetActive(!piece);
        mName->SetText(piece ? piece->Name() : "");
        mEquipIcon->SetData(piece);
        mEquipIcon->SetScaleByValue(iconSide);
    }

private:
    void OnBind(Binder& node) override {
        node("mNode", mPiecePart)("mNode/mEquipIcon", mEquipIcon)("mNode/mLblName", mName)("mAddIcon", mAddIcon);
    }

    Ref<Node> mPiecePart, mAddIcon;
    Ref<AirplaneInfoEquipCell> mEquipIcon;
    Ref<StyledText> mName;
};

void AirplaneEquipSwitchView::OnBind(Binder& node) {
    SwitchPage::OnBind(node);
    // Taking the number of cards from mChosen keeps one card for each place, which ShowPlaces
    // needs when it uses one index for both.
    node("Places/Place{0}/Card", mCards, std::size(mChosen));
}

void AirplaneEquipSwitchView::OnInitializeComponent() {
    // "Choose both pieces first.", "Each takes over {0} of the other's strengthening."
    mSwitch->Texts = {.Missing = "166068", .Offers = {"166070", "166071"}, .Rate = "<color=#4AFF52FF>{0}%</color>"};
    SwitchPage::OnInitializeComponent();
}

// A piece that he no longer has is removed from its place.
void AirplaneEquipSwitchView::ShowPlaces() {
    for (int32_t place = 0; place < std::ssize(mChosen); ++place) {
        Ref<AirplaneEquipInfo>& piece = mChosen[place];
        // `piece` is a reference, so the result of the lookup lands in mChosen itself.
        if (piece) piece = Systems().Airforce()->EquipCtr.GetInfoForCurAirplaneEquipsDict(piece->Uuid);
        mCards[place]->SetData(piece);
    }
}

void AirplaneEquipSwitchView::OnPlace(int32_t place) {
    // 1 - place is the other place: 0 gives 1, and 1 gives 0. If that one is still empty, its null
    // lifts the demand for equal quality.
    const RefList<AirplaneEquipInfo> pieces = mActivity->Candidates(mChosen[1 - place]);
    if (pieces.empty()) return ToastOf(166077);  // "You have no spare piece that suits: both must..."
    AirplaneEquipSwitchSelectView::Open(pieces,
                                        {this, [this, place](Ref<AirplaneEquipInfo> piece) { Choose(place, piece); }});
}

SwitchPreview::Side AirplaneEquipSwitchView::SideOf(const Ref<AirplaneEquipInfo>& piece, const AirplaneEquipInfo& other,
                                                    double rate) const {
    // The piece is captured by value because the function goes out with the returned Side and
    // outlives this call.
    const auto showCard = [piece](UIContainer& view, Ptr<Node> node) {
        view.AddSubitemToNode<AirplaneEquipCardMiddle>(node)->SetData(piece);
    };
    // The new level comes from the other piece alone and isn't added to the own one. At a rate of
    // 80, a piece of level 2 facing one of level 11 goes to 9 (8.8 rounded up), and the other goes
    // to 2 (1.6 rounded up).
    return {showCard,
            {{Lang::GetString("hero_switch_level"), piece->StrengthenLevel.Value(),
              LevelTakenOver(other.StrengthenLevel.Value(), rate)}}};
}

void AirplaneEquipSwitchView::OnSwitch(bool isPerfect) {
    // Both places must be filled by now, since both pieces are dereferenced.
    mActivity->SendSwitchCommand(isPerfect, *mChosen[0], *mChosen[1]);
}

}  // namespace EquipSwitch
