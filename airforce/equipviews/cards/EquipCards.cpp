#include "airforce/equipviews/cards/EquipCards.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/core/views/CommonAttributesView.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/effects/ImageExtension.h"

void AfCardCell::OnBind(Binder& node) {
    node("NodeTrans", mNodeTrans);
    node("NodeTrans/SprQuality", mSprQuality);
    node("NodeTrans/SprIcon", mSprIcon);
    node("NodeTrans/SprFrame", mSprFrame);
    node("NodeTrans/SprTetrisIcon", mSprTetrisIcon);
    node("NodeTrans/LblLv", mLblLv);
    node("NodeTrans/SprPutOn", mSprPutOn);
    node("NodeTrans/NodeNew", mNodeNew);
    node("NodeTrans/SprBlock", mSprBlock);
}

void AfCardCell::InitUI(bool hasFrame) {
    ClearDisposable();
    mSprFrame->SetActive(hasFrame);
    mLblLv->SetActive(false);
    for (const Ref<Node>& mark : {mNodeNew, mSprPutOn, mSprBlock}) mark->SetActive(false);
}

void AfCardCell::ShowIcon(const std::string& icon, int32_t color) {
    SetQualitySprActive(!icon.empty());
    mSprIcon->SetActive(!icon.empty());
    if (icon.empty()) return;
    mSprQuality->SetSprite(SpriteCollectionManager::GetSprite(AirforceSpec::GetEquipQualityPic(color)));
    mSprIcon->SetHotImageId(icon);
}

void AfCardCell::SetScaleByValue(float side) {
    const float scale = side / mNodeTrans->Size().x;
    SetCardSize(Root(), {side, side});
    mNodeTrans->SetLocalScale({scale, scale, 1});
}

void AfCardCell::SetQualitySprActive(bool value) { mSprQuality->SetActive(value); }

void AfCardCell::SetGray(bool gray) {
    ImageExtension::SetGrayForUI(mSprIcon, gray);
    ImageExtension::SetGrayForUI(mSprQuality, gray);
}

// ---- equipment ----

void AirplaneEquipCell::SetConfigCell(Ptr<const Air_Force_Equip_2ConfigLine> config) {
    if (config)
        ShowIcon(AirforceSpec::GetIcon(*config), config->Color);
    else
        ShowIcon("", /*color=*/0);
}

void AirplaneEquipCell::SetStrengthLv(int32_t value) {
    mLblLv->SetText(std::to_string(value));
    mLblLv->SetActive(value > 0);
}

// There are frames for four levels.
void AirplaneEquipCell::SetRefineBg(int32_t level) {
    mSprFrame->SetSprite(
        SpriteCollectionManager::GetSprite(level >= 1 && level <= 4 ? Format("F_wupinK_{0}", level) : "F_wupinK"));
}

void AirplaneEquipCell::PlayStrengthLvAni(int32_t value) {
    SetStrengthLv(value);
    PlayRise(mLblLv->GetNode(), /*from=*/1.8f);
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("uieffects/prefab/itemcubeeff.assetbundle"), "",
                           mNodeTrans, /*durationInSec=*/1);
}

void AirplaneEquipCell::ShowPiece(const AirplaneEquipInfo& piece) {
    SetConfigCell(piece.Config);
    SetStrengthLv(piece.StrengthenLevel.Value());
    SetRefineBg(piece.RefineLevel.Value());
}

void AirplaneInfoEquipCell::SetData(const Ref<AirplaneEquipInfo>& info) {
    InitUI(/*hasFrame=*/true);
    SetConfigCell(info ? info->Config : nullptr);
    if (!info) return SetRefineBg(0);
    info->StrengthenLevel.Subscribe({this, [this](int32_t level) { SetStrengthLv(level); }}).AddTo(Disposables());
    info->RefineLevel.Subscribe({this, [this](int32_t level) { SetRefineBg(level); }}).AddTo(Disposables());
}

PresenterAfEquipCell::PresenterAfEquipCell() = default;

void PresenterAfEquipCell::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mEquipInfo = Cast<AirplaneEquipInfo>(ctx);
    SetCardStyle(EnumEquipCardStyle::BorderIconOnlyStyle);
}

void PresenterAfEquipCell::TakePresenterStyle(EnumPresenterStyle style) {
    switch (style) {
        case EnumPresenterStyle::NormalStyle: return SetCardStyle(EnumEquipCardStyle::EquipCellShowType_Normal);
        case EnumPresenterStyle::NoBorderIconOnlyStyle: return SetCardStyle(EnumEquipCardStyle::NoBorderIconOnlyStyle);
        default: SetCardStyle(EnumEquipCardStyle::BorderIconOnlyStyle);
    }
}

void PresenterAfEquipCell::SetCardStyle(EnumEquipCardStyle style) {
    using enum EnumEquipCardStyle;
    InitUI(style != NoBorderIconOnlyStyle);
    if (!mEquipInfo) return SetConfigCell(nullptr);
    if (style == NoBorderIconOnlyStyle) return SetConfigCell(mEquipInfo->Config);
    if (style == BorderIconOnlyStyle) return ShowPiece(*mEquipInfo);
    const auto refresh = [=, this] {
        ShowPiece(*mEquipInfo);
        mSprPutOn->SetActive(style != EquipCellShowType_Normal && !mEquipInfo->Uuid.empty() &&
                             mEquipInfo->PlaneId.Value() != -1);
    };
    mEquipInfo->Refresh.Subscribe({this, refresh}).AddTo(Disposables());
    mEquipInfo->IsNewFlag.Subscribe({this, [this](bool isNew) { SetNewFlag(isNew); }}).AddTo(Disposables());
}

void PresenterAfEquipCell::OnDefaultClickedHandler() {
    if (mEquipInfo && mEquipInfo->Config)
        Systems().Airforce()->UIController.OpenAfEquipInfoViewByConfig(*mEquipInfo->Config, /*strengthenLv=*/0,
                                                                       /*refineLv=*/0);
}

// ---- components ----

void AfComponentCell::SetConfigCell(Ptr<const Tetris_MaterialConfigLine> line) {
    if (line)
        ShowIcon(std::string(line->Icon), line->Color);
    else
        ShowIcon("", /*color=*/0);
    const auto shape = line ? Tetris_ComponentConfig::GetDataById(line->Type_Componet) : nullptr;
    mSprTetrisIcon->SetActive(bool(shape));
    if (shape) mSprTetrisIcon->SetHotImageId(std::string(shape->Icon_Name));
}

ItemPresenterAfComponentCell::ItemPresenterAfComponentCell() = default;

void ItemPresenterAfComponentCell::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mInfo = Cast<AirforceComponentInfo>(ctx);
    SetConfigCell(mInfo ? mInfo->Config : nullptr);
}

void ItemPresenterAfComponentCell::SetCardStyle(EnumAirplaneTetrisCardStyle style) {
    using enum EnumAirplaneTetrisCardStyle;
    InitUI(style != NoBorderIconOnlyStyle);
    if (!mInfo || style == NoBorderIconOnlyStyle) return;
    mSprPutOn->SetActive(style == ShowPutOnStyle && !mInfo->Uuid.empty() && mInfo->planeId != -1);
    mInfo->IsNewFlag.Subscribe({this, [this](bool isNew) { SetNewFlag(isNew); }}).AddTo(Disposables());
}

void ItemPresenterAfComponentCell::OnDefaultClickedHandler() {
    if (mInfo) ShowAfComponentInfoSimpleAlert(*mInfo);
}

void ShowAfComponentInfoSimpleAlert(const Tetris_MaterialConfigLine& line) {
    const Ref<CommonObjectTipView> tip =
        UIManager::CreateSimpleCardAlert(Lang::GetString(line.Name), line.GetEffectDesc());
    const auto card = tip->AddSubitemToNode<AfComponentCell>(tip->IconNode());
    card->ResetTransform();
    card->SetConfigCell(&line);
}

void ShowAfComponentInfoSimpleAlert(AirforceComponentInfo& info) {
    if (!info.Config) return;
    ShowAfComponentInfoSimpleAlert(*info.Config);
    Systems().Airforce()->AfNewMapMgr.RemoveFromNewPool(info);
}
