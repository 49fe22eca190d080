#pragma once
// The cards of pieces of equipment and of components. Most views show them through an ItemPresenter.

#include "ui/items/ItemPresenter.h"

class AirforceComponentInfo;
class AirplaneEquipInfo;
struct Air_Force_Equip_2ConfigLine;
struct Tetris_MaterialConfigLine;

// The common part of both cards: a picture on the colour of its quality, a frame and marks.
class AfCardCell : public UIItem {
public:
    AfCardCell() { SetAsset("airplanesystem/prefab/afcardcell.assetbundle"); }
    void SetScaleByValue(float side);
    void SetQualitySprActive(bool value);
    void SetNewFlag(bool value) { mNewMark->SetActive(value); }
    void SetBlocked(bool value) { mBlockedMark->SetActive(value); }  // for one that he doesn't own
    void SetGray(bool gray);

protected:
    void OnBind(Binder& node) override;
    void InitUI(bool hasFrame);                             // clears the marks and subscriptions
    void ShowIcon(const std::string& icon, int32_t color);  // hides it if the name is empty

    Ref<Node> mScaledPart, mNewMark, mWornMark, mBlockedMark;
    Ref<AdvancedImage> mQuality, mFrame;
    Ref<UIHotImage> mIcon, mShapeIcon;
    Ref<StyledText> mLevel;
};

// ---- equipment ----

class AirplaneEquipCell : public AfCardCell {
public:
    void SetConfigCell(Ptr<const Air_Force_Equip_2ConfigLine> config);  // none: only the frame
    void SetStrengthLv(int32_t value);
    void SetRefineBg(int32_t level);
    void PlayStrengthLvAni(int32_t value);
    void ShowPiece(const AirplaneEquipInfo& piece);  // as it is now
};

// Follows the levels of its piece, if it has one.
class AirplaneInfoEquipCell : public AirplaneEquipCell {
public:
    void SetData(const Ref<AirplaneEquipInfo>& info);
};

enum class EnumEquipCardStyle {
    EquipCellShowType_Normal = 1,
    EquipCellShowType_Bag,     // marks what a plane wears
    EquipCellShowType_Change,  // the same; no card has it yet
    BorderIconOnlyStyle,       // shows the piece as it is now, and doesn't follow changes
    NoBorderIconOnlyStyle      // only the picture, without the levels
};

class PresenterAfEquipCell : public AirplaneEquipCell, public IPresenterContextView {
public:
    PresenterAfEquipCell();
    const Ref<AirplaneEquipInfo>& EquipInfo() const { return mPiece; }
    void SetCardStyle(EnumEquipCardStyle style);

    void SetContext(const Ref<ItemPresenterInfo>& ctx) override;
    void OnDefaultClickedHandler() override;
    void OnDefaultLongPressedHandler() override { OnDefaultClickedHandler(); }
    void SetGray(bool gray) override { AfCardCell::SetGray(gray); }
    void TakePresenterStyle(EnumPresenterStyle style) override;

private:
    Ref<AirplaneEquipInfo> mPiece;
};

// ---- components ----

class AfComponentCell : public AfCardCell {
public:
    void SetConfigCell(Ptr<const Tetris_MaterialConfigLine> line);  // none: only the frame
};

enum class EnumAirplaneTetrisCardStyle { NormalStyle, ShowPutOnStyle, BorderIconOnlyStyle, NoBorderIconOnlyStyle };

class ItemPresenterAfComponentCell : public AfComponentCell, public IPresenterContextView {
public:
    ItemPresenterAfComponentCell();
    void SetCardStyle(EnumAirplaneTetrisCardStyle style);

    void SetContext(const Ref<ItemPresenterInfo>& ctx) override;
    void OnDefaultClickedHandler() override;
    void SetGray(bool gray) override { AfCardCell::SetGray(gray); }
    void TakePresenterStyle(EnumPresenterStyle style) override {
        ConvertCardStyle<EnumAirplaneTetrisCardStyle>(*this, style);
    }

private:
    Ref<AirforceComponentInfo> mComponent;
};

// A component's card, name and effect.
void ShowAfComponentInfoSimpleAlert(const Tetris_MaterialConfigLine& line);
void ShowAfComponentInfoSimpleAlert(AirforceComponentInfo& info);  // also removes its mark as new
