#pragma once
// The cards of what heroes are raised with and made of, for item presenters.

#include "ui/items/ItemPresenter.h"

class HeroPhotoItem;
class HeroPieceCardInfo;
class Image;

enum class EnumHeroMaterialCardStyle { NormalStyle, BorderIconOnlyStyle, NoBorderIconOnlyStyle };

// A material, or a card of experience or rank.
class HeroMaterialCard : public UIItem, public IPresenterContextView {
public:
    static inline const Vector2 CardSize{100, 100};

    bool CanComposeMaterial = false;  // it is the player's own: a tap offers to make more of lower ones

    void SetContext(const Ref<ItemPresenterInfo>& info) override;
    void SetCardStyle(EnumHeroMaterialCardStyle style);
    void TakePresenterStyle(EnumPresenterStyle style) override {
        ConvertCardStyle<EnumHeroMaterialCardStyle>(*this, style);
    }
    void CheckNodeTips();  // how many could be made
    void SetNodeTipsActive(bool active) { mCountBadge->SetActive(active); }
    void SetGray(bool gray) override;
    void OnDefaultClickedHandler() override;
    void OnDefaultLongPressedHandler() override { OnDefaultClickedHandler(); }

private:
    void OnBind(Binder& node) override;

    Ref<ItemPresenterInfo> mContext;
    EnumHeroMaterialCardStyle mCardStyle = EnumHeroMaterialCardStyle::NormalStyle;
    Ref<Node> mBorder, mCountBadge;
    Ref<Image> mQuality, mIcon;
    Ref<StyledText> mCount;
};

class HeroPieceCard : public UIItem, public IPresenterContextView {
public:
    void SetContext(const Ref<ItemPresenterInfo>& info) override;
    void SetGray(bool gray) override;
    void OnDefaultClickedHandler() override;
    void OnDefaultLongPressedHandler() override { OnDefaultClickedHandler(); }

private:
    void OnBind(Binder& node) override;
    void OnDestroy() override;

    Ref<HeroPieceCardInfo> mContext;
    Ref<HeroPhotoItem> mPhotoItem;
    Ref<Image> mPhoto, mPieceFrame;
};
