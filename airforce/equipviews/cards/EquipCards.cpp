/*
 * Draws the cards of equipment and components on a shared base of picture, quality, frame, level
 * and marks. A card is first reset by InitUI, which also ends its subscriptions, and then filled
 * from a configuration line or from a live object. The presenter versions receive their object
 * through SetContext and their look through SetCardStyle, which decides what is shown and whether
 * later changes are followed. Clicks lead to windows or alerts about the kind of thing shown.
 */
#include "airforce/equipviews/cards/EquipCards.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/effects/ImageExtension.h"
#include "ui/windows/CommonAttributesView.h"

void AfCardCell::OnBind(Binder& node) {
    node("NodeTrans", mScaledPart);
    node("NodeTrans/SprQuality", mQuality);
    node("NodeTrans/SprIcon", mIcon);
    node("NodeTrans/SprFrame", mFrame);
    node("NodeTrans/SprTetrisIcon", mShapeIcon);
    node("NodeTrans/LblLv", mLevel);
    node("NodeTrans/SprPutOn", mWornMark);
    node("NodeTrans/NodeNew", mNewMark);
    node("NodeTrans/SprBlock", mBlockedMark);
}

void AfCardCell::InitUI(bool hasFrame) {
    // Must run before new subscriptions are made, or a reused card would still take the levels and
    // marks of its former object.
    ClearDisposable();
    mFrame->SetActive(hasFrame);
    // The level and marks start hidden, and the style or data that needs them switches them on
    // afterwards. The picture and the shape icon are left as they are.
    mLevel->SetActive(false);
    for (const Ref<Node>& mark : {mNewMark, mWornMark, mBlockedMark}) mark->SetActive(false);
}

void AfCardCell::ShowIcon(const std::string& icon, int32_t color) {
    SetQualitySprActive(!icon.empty());
    mIcon->SetActive(!icon.empty());
    // Leaving here means that the colour isn't looked up for an empty name, so callers can pass 0
    // with it.
    if (icon.empty()) return;
    mQuality->SetSprite(SpriteCollectionManager::GetSprite(AirforceSpec::GetEquipQualityPic(color)));
    mIcon->SetHotImageId(icon);
}

void AfCardCell::SetScaleByValue(float side) {
    // The contents keep their layout size and are scaled, while the root really gets the new size.
    // If the part is 160 wide and the side is 120, the scale is 0.75. The part's width must not be
    // zero.
    const float scale = side / mScaledPart->Size().x;
    SetCardSize(Root(), {side, side});
    mScaledPart->SetLocalScale({scale, scale, 1});
}

void AfCardCell::SetQualitySprActive(bool value) { mQuality->SetActive(value); }

void AfCardCell::SetGray(bool gray) {
    // Only the picture and its quality turn gray. The frame, level and marks keep their colours.
    ImageExtension::SetGrayForUI(mIcon, gray);
    ImageExtension::SetGrayForUI(mQuality, gray);
}

// ---- equipment ----

void AirplaneEquipCell::SetConfigCell(Ptr<const Air_Force_Equip_2ConfigLine> config) {
    if (config)
        ShowIcon(AirforceSpec::GetIcon(*config), config->Color);
    else
        ShowIcon("", /*color=*/0);
}

void AirplaneEquipCell::SetStrengthLv(int32_t value) {
    mLevel->SetText(std::to_string(value));
    // Level 0 means not strengthened, and shows no number.
    mLevel->SetActive(value > 0);
}

// There are frames for four levels.
void AirplaneEquipCell::SetRefineBg(int32_t level) {
    // Level 3 gives F_wupinK_3, while 0 or 5 gives the plain F_wupinK.
    mFrame->SetSprite(
        SpriteCollectionManager::GetSprite(level >= 1 && level <= 4 ? Format("F_wupinK_{0}", level) : "F_wupinK"));
}

void AirplaneEquipCell::PlayStrengthLvAni(int32_t value) {
    // Sets the text before the animation, so that the label already rises with its new number.
    SetStrengthLv(value);
    PlayRise(mLevel->GetNode(), /*from=*/1.8f);
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("uieffects/prefab/itemcubeeff.assetbundle"), "",
                           mScaledPart, /*durationInSec=*/1);
}

void AirplaneEquipCell::ShowPiece(const AirplaneEquipInfo& piece) {
    SetConfigCell(piece.Config);
    SetStrengthLv(piece.StrengthenLevel.Value());
    SetRefineBg(piece.RefineLevel.Value());
}

void AirplaneInfoEquipCell::SetData(const Ref<AirplaneEquipInfo>& info) {
    InitUI(/*hasFrame=*/true);
    SetConfigCell(info ? info->Config : nullptr);
    // InitUI doesn't change the frame's picture, so an empty slot needs the plain one set here, or
    // it would keep the frame of its former piece.
    if (!info) return SetRefineBg(0);
    info->StrengthenLevel.Subscribe({this, [this](int32_t level) { SetStrengthLv(level); }}).AddTo(Disposables());
    info->RefineLevel.Subscribe({this, [this](int32_t level) { SetRefineBg(level); }}).AddTo(Disposables());
}

PresenterAfEquipCell::PresenterAfEquipCell() = default;

void PresenterAfEquipCell::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mPiece = Cast<AirplaneEquipInfo>(ctx);
    // Draws the piece at once in a style without subscriptions. A later call of TakePresenterStyle
    // or SetCardStyle replaces it.
    SetCardStyle(EnumEquipCardStyle::BorderIconOnlyStyle);
}

// The bag and change styles have no presenter style that leads to them, so a view that wants them
// must call SetCardStyle itself.
void PresenterAfEquipCell::TakePresenterStyle(EnumPresenterStyle style) {
    switch (style) {
        case EnumPresenterStyle::NormalStyle: return SetCardStyle(EnumEquipCardStyle::EquipCellShowType_Normal);
        case EnumPresenterStyle::NoBorderIconOnlyStyle: return SetCardStyle(EnumEquipCardStyle::NoBorderIconOnlyStyle);
        default: SetCardStyle(EnumEquipCardStyle::BorderIconOnlyStyle);
    }
}

void PresenterAfEquipCell::SetCardStyle(EnumEquipCardStyle style) {
    using enum EnumEquipCardStyle;
    // Comes before all the early returns, so that a change from a following style to a fixed one
    // also ends the old subscriptions.
    InitUI(style != NoBorderIconOnlyStyle);
    if (!mPiece) return SetConfigCell(nullptr);
    if (style == NoBorderIconOnlyStyle) return SetConfigCell(mPiece->Config);
    if (style == BorderIconOnlyStyle) return ShowPiece(*mPiece);
    // The style is captured by value, because the lambda runs again on later changes, after this
    // call has ended.
    const auto refresh = [=, this] {
        ShowPiece(*mPiece);
        // The mark needs a piece with a uuid that is on some plane. The normal style leaves it off
        // even then.
        mWornMark->SetActive(style != EquipCellShowType_Normal && !mPiece->Uuid.empty() &&
                             mPiece->PlaneId.Value() != AirforceSpec::NoPlane);
    };
    mPiece->Refresh.Subscribe({this, refresh}).AddTo(Disposables());
    mPiece->IsNewFlag.Subscribe({this, [this](bool isNew) { SetNewFlag(isNew); }}).AddTo(Disposables());
}

void PresenterAfEquipCell::OnDefaultClickedHandler() {
    // Passes the kind with both levels at 0, whatever levels this piece has.
    if (mPiece && mPiece->Config)
        Systems().Airforce()->UIController.OpenAfEquipInfoViewByConfig(*mPiece->Config, /*strengthenLv=*/0,
                                                                       /*refineLv=*/0);
}

// ---- components ----

void AfComponentCell::SetConfigCell(Ptr<const Tetris_MaterialConfigLine> line) {
    if (line)
        ShowIcon(std::string(line->Icon), line->Color);
    else
        ShowIcon("", /*color=*/0);
    // The shape is a separate record, found through the component's type. Without a line or such a
    // record the icon is hidden, so no earlier shape stays on the card.
    const auto shape = line ? Tetris_ComponentConfig::GetDataById(line->Type_Componet) : nullptr;
    mShapeIcon->SetActive(bool(shape));
    if (shape) mShapeIcon->SetHotImageId(std::string(shape->Icon_Name));
}

ItemPresenterAfComponentCell::ItemPresenterAfComponentCell() = default;

// Sets only the picture and shape. The frame and marks come from SetCardStyle, which reads
// mComponent and so has to follow this call.
void ItemPresenterAfComponentCell::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mComponent = Cast<AirforceComponentInfo>(ctx);
    SetConfigCell(mComponent ? mComponent->Config : nullptr);
}

void ItemPresenterAfComponentCell::SetCardStyle(EnumAirplaneTetrisCardStyle style) {
    using enum EnumAirplaneTetrisCardStyle;
    InitUI(style != NoBorderIconOnlyStyle);
    if (!mComponent || style == NoBorderIconOnlyStyle) return;
    // planeId is read once here, unlike the new mark below, which follows its flag. Putting the
    // component on a plane shows up at the next SetCardStyle.
    mWornMark->SetActive(style == ShowPutOnStyle && !mComponent->Uuid.empty() &&
                         mComponent->planeId != AirforceSpec::NoPlane);
    mComponent->IsNewFlag.Subscribe({this, [this](bool isNew) { SetNewFlag(isNew); }}).AddTo(Disposables());
}

void ItemPresenterAfComponentCell::OnDefaultClickedHandler() {
    if (mComponent) ShowAfComponentInfoSimpleAlert(*mComponent);
}

void ShowAfComponentInfoSimpleAlert(const Tetris_MaterialConfigLine& line) {
    const Ref<CommonObjectTipView> tip =
        UIManager::CreateSimpleCardAlert(Lang::GetString(line.Name), line.GetEffectDesc());
    // A plain AfComponentCell is enough, as the tip shows a kind and needs neither marks nor a
    // context.
    const auto card = tip->AddSubitemToNode<AfComponentCell>(tip->IconNode());
    card->ResetTransform();
    card->SetConfigCell(&line);
}

void ShowAfComponentInfoSimpleAlert(AirforceComponentInfo& info) {
    // Without a configuration there is nothing to show, and the component also stays in the pool
    // of new ones.
    if (!info.Config) return;
    ShowAfComponentInfoSimpleAlert(*info.Config);
    Systems().Airforce()->AfNewMapMgr.RemoveFromNewPool(info);
}
