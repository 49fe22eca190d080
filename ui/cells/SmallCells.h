#pragma once
// Small items that views put into their own layouts.

#include "ui/lists/TableViewAdapter.h"
#include "ui/style/StyleIds.h"

class AdvancedImage;
class Slider;
class StyledText;

// A tab with a picture, in a list of which one is selected.
struct ImageTabGroupCellData {
    std::string selectBgImageName, unSelectBgImageName, selectImageName, unSelectImageName;
};
class ImageTabGroupCell : public UIItem, public ISelectablePresenter {
public:
    void Binding(const ImageTabGroupCellData& data, int dataIndex);
    void PresentAsSelected() override { Present(mLook.selectBgImageName, mLook.selectImageName); }
    void PresentAsUnselected() override { Present(mLook.unSelectBgImageName, mLook.unSelectImageName); }

protected:
    void OnBind(Binder& node) override;

private:
    void OnClick() { OnSelect(); }
    void Present(const std::string& background, const std::string& icon);

    Ref<AdvancedImage> mBackground, mIcon;
    ImageTabGroupCellData mLook;
};

// A heading inside a window, perhaps with a button that explains it.
class CommonSubTitle : public UIItem {
public:
    void SetSubTitle(const std::string& content);
    void SetSubTitleStyle(TextStyleEnum style);
    void SetBgSpriteByName(const std::string& name);
    void SetBgSpriteGray(bool gray);              // nobody calls it yet
    void SetTipBtnClickFunc(Callback<> onClick);  // none: no button; only tests call it

protected:
    void OnBind(Binder& node) override;

private:
    void OnClickTip() { mOnTip(); }

    Ref<AdvancedImage> mTitleBackground;
    Ref<StyledText> mTitle;
    Ref<Node> mTipButton;
    Callback<> mOnTip;
};

class NormalProgressBar_Yellow : public UIItem {
public:
    void SetProgressBarInfo(float ratio, const std::string& text);  // only tests call it
    void SetProgressBarValue(float value);
    void SetProgressBarLabel(const std::string& text);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<Slider> mProgressBar;
    Ref<StyledText> mProgressText;
};

// ---- parts that their owners fill. No view has them: UIRedPointDigital and UIPlayerHead fill themselves ----

class RedPointDigital : public UIItem {
public:
    Ref<AdvancedImage> mImgBgImage;
    Ref<StyledText> mTxtDigitalStyledText;

protected:
    void OnBind(Binder& node) override;
};

class PlayerHead : public UIItem {
public:
    Ref<AdvancedImage> mImgBorderImage, mImgHeadImage;

protected:
    void OnBind(Binder& node) override;
};

class NoticeInvite : public UIItem {
public:
    Ref<StyledText> mBtnTxtStyledText, mLabelCoinStyledText;

protected:
    void OnBind(Binder& node) override;
};
