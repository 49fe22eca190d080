#pragma once
// The row of lists that explain effects: an icon, a description, one value or a value before and after, and what a list
// adds behind them. What a row shows depends on the interfaces that its data implement:
//
//   struct ArmourInfo : InfoDetailsInfo, IDetailsIcon, IDetailsTwoValue, IDetailsDefaultTextureBG { ... };
//
// Lists with parts of their own derive a cell that fulfils IDetailsAppendItem, IDetailsIconItem or IDetailsCustomCell.

#include "ui/core/UIObject.h"
#include "ui/style/StyleIds.h"

class AdvancedImage;
class StyledButton;
class StyledText;
class UIHotImage;
class VerticalLayout;

class InfoDetailsInfo : public Counted {
public:
    virtual std::string GetDetailsStr() const = 0;
};

// ---- by the data ----
struct IDetailsIcon {
    virtual std::string GetIconStr() const = 0;
};
struct IDetailsDyncIconSize {
    virtual std::string GetIconStr() const = 0;
    virtual Vector2 GetIconSize() const = 0;
};
struct IDetailsActionIcon {
    virtual std::string GetIconStr() const = 0;
    virtual Callback<> GetIconAction() const = 0;
};
struct IDetailsOneValue {
    virtual std::string GetValueStr() const = 0;
};
struct IDetailsTwoValue {
    virtual std::string GetFirValue() const = 0;
    virtual std::string GetSecValue() const = 0;
};
struct IDetailsStarValue {  // no row has one yet
    virtual std::string GetStarValue() const = 0;
};
enum class EnumDetailsAppendSprType { None = 0, Yes = 1, No = 2 };
struct IDetailsAppendSprType {
    virtual EnumDetailsAppendSprType GetAppendSprType() const = 0;
};
struct IDetailsGrayValue {
    virtual bool GetGrayValue() const = 0;
};
// Texture: behind every second row; the others, even None: behind all.
enum class EnumDetailsBGType { None = 0, Simple = 1, Texture = 2 };
struct IDetailsCustomBG {
    virtual EnumDetailsBGType GetBGType() const = 0;
    virtual std::string GetBGSpriteStr() const = 0;
    virtual float GetBGAlpha() const = 0;  // to 255
};
struct IDetailsDefaultBG {
    virtual ~IDetailsDefaultBG() = default;
};
struct IDetailsDefaultTextureBG {
    virtual ~IDetailsDefaultTextureBG() = default;
};
struct IDetailsAutoSize {  // the description is as high as its text
    virtual ~IDetailsAutoSize() = default;
};

// ---- by the cell. It owns the items from then on ----
struct IDetailsIconItem {  // no cell has one yet
    virtual Ref<UIItem> GetIconItem(Ptr<Node> parent) = 0;
};
struct IDetailsAppendItem {
    virtual std::vector<Ref<UIItem>> GetAppendItemList(Ptr<Node> parent) = 0;
};
struct IDetailsCustomCell {  // none: a usual row
    virtual Ref<UIItem> GetCustomCell(Ptr<Node> parent) = 0;
};

class InfoDetailCell : public UIItem {
public:
    InfoDetailCell();
    void Binding(const Ref<InfoDetailsInfo>& data, int dataIndex) { ResetCell(data, dataIndex); }
    virtual void ResetCell(const Ref<InfoDetailsInfo>& info, int index);
    void SetCustomCell(Ref<UIItem> item);  // in place of the row, from the next reset on

protected:
    void OnBind(Binder& node) override;

    Ref<InfoDetailsInfo> mRow;
    int mIndex = 0;

private:
    template <class Contract>
    const Contract* Row() const {
        return dynamic_cast<const Contract*>(mRow.Raw());
    }
    void OnClickDefaultIcon() { mOnIconClicked(); }
    void ShowBackground();
    void ShowBackground(const std::string& sprite, float alpha, bool onlyOddRows);
    void ShowIcon();
    void ShowIcon(const std::string& icon);
    void ShowValues();
    void ShowAppended();
    void ShowGray(bool gray);

    Ref<AdvancedImage> mBackground, mArrow, mYesNoMark;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mDescription, mValue, mOldValue, mNewValue, mStars;
    Ref<VerticalLayout> mDescriptionLayout;
    Ref<Node> mInfoPart, mIconPart, mValuesPart, mValuePart, mChangePart, mAppendedPart, mStarsPart, mYesNoPart,
        mCustomPart;
    Ref<UIItem> mCustomItem, mExtraIcon;
    std::vector<Ref<UIItem>> mAppendedItems;
    Callback<> mOnIconClicked;
};

// ---- what lists put behind their rows ----

class InfoDetailsBtnItem : public UIItem {
public:
    enum class EnumType { en40X40 = 0, en50X50 = 1, en90X50 = 2 };

    void SetData(ButtonStyleEnum type, EnumType sizeType, Callback<> action);
    static Vector2 GetSize(EnumType sizeType);  // throws outside the type

protected:
    void OnBind(Binder& node) override;

private:
    void OnClick() { mOnClicked(); }

    Ref<StyledButton> mButton;
    Callback<> mOnClicked;
};

class InfoDetailsStarItem : public UIItem {
public:
    void SetData(const std::string& strStar, bool gray);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<StyledText> mStars;
    Ref<Node> mStarIconPart;
    Ref<AdvancedImage> mStarIcon;
};

class InfoDetailsSprItem : public UIItem {
public:
    void SetData(const std::string& iconStr);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<AdvancedImage> mPicture;
};
