/*
 * One view serves both stores: the poster, mask, progress and texts exist once for each side,
 * while a single chosen type and a single table of goods are shared between them.
 */
#pragma once
// The stores of both sides. A better reputation unlocks more goods.

#include "ui/core/UIObject.h"

namespace LightDark {

class ActivityLightDark;
enum class LightDarkStoreType : int32_t;

class LightDarkStoreView : public UIItem {
public:
    LightDarkStoreView();

private:
    struct Side {
        Ref<UIButton> Poster;
        Ref<Node> Mask;
        Ref<Slider> Progress;
        Ref<StyledText> Score, Level;
    };
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SelectStoreType(LightDarkStoreType storeType);
    void RefreshView();
    void ShowSide(const Side& side, LightDarkStoreType type);

    const Ref<ActivityLightDark> mActivity;
    // Starts as the enumerator with value zero, until a store is selected.
    LightDarkStoreType mStoreType{};
    Side mDark, mLight;
    Ref<TableView> mGoods;
};

}  // namespace LightDark
