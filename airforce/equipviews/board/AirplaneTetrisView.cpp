/*
 * Lets the player arrange a plane's components on its board, and shows the same board in small in
 * the plane's window. In the editor, a tap on a spare card adds a piece to the board, and the
 * board's OnChanged then redraws the effects and the spares from the pieces that lie there. The
 * arrangement lives in those pieces until OnClickBtnSave sends it as one list. The small board has
 * no moving enabled and is redrawn when the plane's star or components change.
 */
#include "airforce/equipviews/board/AirplaneTetrisView.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "airforce/equipviews/board/AirplaneTetrisBoard.h"
#include "net/data/SFSObject.h"
#include "progression/purchases/PackOffers.h"
#include "ui/alerts/ToastOf.h"

namespace {

// Some effects are amounts, and one is random, between its value and 3%.
std::string ValueOfComponentEffect(GameEffect effect, float value) {
    using enum GameEffect;
    // These two get a row with a name but no value. Otherwise 2.5 becomes "2.5" for an amount,
    // "+2.5%" for a percentage and "+2.5%~3%" for the random one.
    if (effect == IN_HOME_DEFEND_EFFECT || effect == IN_HOME_ATTACK_EFFECT) return "";
    if (!IsGameEffectPercent(effect)) return Format("{0:F1}", value);
    return Format(effect == RANDOM_ATK_PER_ROUND ? "+{0:F1}%~3%" : "+{0:F1}%", value);
}

RefList<NormalEffectAttrData> RowsOfComponentEffects(const AfEffects& effects) {
    RefList<NormalEffectAttrData> rows;
    for (const auto& [effect, value] : effects)
        rows.push_back(Make<NormalEffectAttrData>(EquipAttributes::GetBaseAttrDataName(effect),
                                                  ValueOfComponentEffect(effect, value)));
    return rows;
}

struct AirplaneAttributesCellV2 : CommonNormalEffectCell {};

}  // namespace

// ---- the editor ----

void AirplaneTetrisView::Open(const Ref<AirplaneInfo>& plane) { OpenAlert<AirplaneTetrisView>()->SetData(plane); }

void AirplaneTetrisView::OnBind(Binder& node) {
    node("Effects/m_layerAttributes", mEffects)("Effects/Hint", mEmptyHint);
    node("m_nodeTetris/Board", mBoard);
    node("m_layerMaterials", mSpares);
    node("ButtomNode/m_btnBuy", mBuyButton, &AirplaneTetrisView::OnClickBtnBuy);
    node("ButtomNode/m_btnOk", &AirplaneTetrisView::OnClickBtnSave);
}

void AirplaneTetrisView::SetData(const Ref<AirplaneInfo>& plane) {
    mBuyButton->SetActive(PackOffers::AreOffered());
    const std::optional<TetrisShape> board = TetrisController::GetTetrisBoardData(plane->BoardRow());
    // mPlane stays null here, which makes OnClickBtnSave do nothing. The buy button has been set
    // already and works without a board.
    if (!board) return;
    mPlane = plane;
    mSpares->OnClickAction = {this, [this](Ptr<ItemPresenter> card) {
                                  // An empty place in the grid has no component, so a tap on it
                                  // adds nothing.
                                  if (const Ref component = Cast<AirforceComponentInfo>(card->GetContext()))
                                      mBoard->addComponet(component);
                              }};
    // Set before the subscription below, which is what fills the board: SetData calls OnChanged at
    // its end, and both methods then need mPlane.
    mBoard->OnChanged = {this, [this] {
                             ShowEffects();
                             ShowSpares();
                         }};
    mBoard->EnableMoving();
    // A new list of mounted components rebuilds the board and so drops what he has moved but not
    // saved.
    plane->ListComponentInfo
        .Subscribe(
            {this, [=, this](const RefList<AirforceComponentInfo>& mounted) { mBoard->SetData(*board, mounted); }})
        .AddTo(Disposables());
}

// While a component is chosen, shows only its effects.
void AirplaneTetrisView::ShowEffects() {
    AfEffects sum;
    for (const auto& piece : mBoard->getAllComponets())
        if (!mBoard->TouchingComponet() || piece == mBoard->TouchingComponet())
            AirforceSpec::CombineGameEffectValueDict(sum, piece->Info->Config->EffectDict);
    // The plane's gain is added to the shown values, while the hint below depends on the plain
    // sum.
    const float gain = PlaneEffects::GetScienceAddComponentValue(*mPlane);
    ShowRows<AirplaneAttributesCellV2>(mEffects, RowsOfComponentEffects(AirforceSpec::AddGainToDict(sum, gain)));
    mEmptyHint->SetActive(sum.empty());
}

void AirplaneTetrisView::ShowSpares() {
    RefList<AirforceComponentInfo> spare = EquipViews::Air().PluginsCtl.DictAirforceComponets().Values();
    // Components of other planes aren't offered. Those of this plane stay in, so that one he has
    // just taken off the board shows up as a spare before he saves.
    std::erase_if(spare, [&](const auto& each) {
        return each->planeId != AirforceSpec::NoPlane && each->planeId != mPlane->Config.ID;
    });
    for (const auto& piece : mBoard->getAllComponets()) std::erase(spare, piece->Info);
    // The minus puts the highest Id first.
    SortByKey(spare, [](const auto& each) { return -each->Id; });
    mSpares->SetCards(spare, /*places=*/6);
}

void AirplaneTetrisView::OnClickBtnSave() {
    const AirplaneTetrisBoard::Piece chosen = mBoard->TouchingComponet();
    if (!mPlane) return;
    // Checked before PlaceChosen, which would remove a piece that doesn't fit, and the layout
    // would be sent without it.
    if (chosen && chosen->getComponetState() == AirplaneTetrisComponet::ComponetState::CHOOSED_CANNOT_PLACED)
        return ToastOf("tetris_board_taken");
    mBoard->PlaceChosen();
    SFSArray layout;
    for (const auto& piece : mBoard->getAllComponets()) {
        SFSObject place;
        place.PutUtfString("uuid", piece->Info->Uuid);
        // Here x is the row and y the column, as AirplaneTetrisBoard::SetData reads them back.
        place.PutInt("x", piece->LUCoord.first);
        place.PutInt("y", piece->LUCoord.second);
        place.PutInt("plane", mPlane->Config.ID);
        layout.AddSFSObject(place);
    }
    // The list holds the whole board, not the changes. The plane's id goes beside it as well,
    // since an empty board gives an empty list.
    EquipViews::Air().CommandControl.SendBuildTetrisCommand(layout, mPlane->Config.ID);
}

void AirplaneTetrisView::OnClickBtnBuy() {
    CloseAlert();
    PackOffers::Show(EnumIAPResType::AirplaneComponetGift);
}

// ---- in the plane's window ----

namespace {

struct AirplanePluginAttrCell : CommonNormalEffectCell {};

}  // namespace

void AirplanePluginsCell::OnBind(Binder& node) {
    node("NodeBoard", mBoard)("NodeAttributes", mAttributes)("LblNoPluginsDes", mNoPlugins);
    // The plane is read at the tap, so the click follows the last SetData.
    node("", [this] { mOnClicked(mShownPlane); });
}

void AirplanePluginsCell::SetData(const Ref<AirplaneInfo>& plane, Callback<Ref<AirplaneInfo>> clickAction) {
    mShownPlane = plane;
    mOnClicked = std::move(clickAction);
    // Ends the subscriptions to the plane shown before, whose changes would otherwise still redraw
    // this cell.
    ClearDisposable();
    plane->SyncInfo.Star.ObserveChange().Subscribe({this, [this] { UpdateUI(); }}).AddTo(Disposables());
    plane->ListComponentInfo.Subscribe({this, [this] { UpdateUI(); }}).AddTo(Disposables());
}

void AirplanePluginsCell::UpdateUI() {
    const std::optional<TetrisShape> board = TetrisController::GetTetrisBoardData(mShownPlane->BoardRow());
    if (!board) return;
    mBoard->SetData(*board, mShownPlane->ListComponentInfo.Value());
    const auto rows = RowsOfComponentEffects(PlaneEffects::GetCommponentsEffect(*mShownPlane));
    ShowItems<AirplanePluginAttrCell>(mAttributes, rows);
    // Goes by the effects and not by the pieces: the text appears when there is no effect to list.
    mNoPlugins->SetActive(rows.empty());
}
