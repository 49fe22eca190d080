#pragma once
// A plane's components: the alert in which he arranges them, and their part of the plane's window.

#include "airforce/core/AirplaneInfo.h"
#include "ui/alerts/UIAlertBody.h"

class AfCardGrid;
class AirplaneTetrisBoard;

// Nothing is changed until he confirms.
class AirplaneTetrisView : public UIAlertBody {
public:
    static void Open(const Ref<AirplaneInfo>& plane);

private:
    void OnBind(Binder& node) override;
    void SetData(const Ref<AirplaneInfo>& plane);
    void ShowEffects();
    void ShowSpares();
    void OnClickBtnSave();
    void OnClickBtnBuy();

    Ref<AirplaneTetrisBoard> mBoard;
    Ref<AfCardGrid> mSpares;
    Ref<TableView> mEffects;
    Ref<Node> mBuyButton, mEmptyHint;
    Ref<AirplaneInfo> mPlane;  // null for a plane without a board
};

// A small board, and the effects of what lies on it.
class AirplanePluginsCell : public UIItem {
public:
    void SetData(const Ref<AirplaneInfo>& plane, Callback<Ref<AirplaneInfo>> clickAction);

private:
    void OnBind(Binder& node) override;
    void UpdateUI();

    Ref<AirplaneTetrisBoard> mBoard;
    Ref<Node> mAttributes, mNoPlugins;
    Ref<AirplaneInfo> mShownPlane;
    Callback<Ref<AirplaneInfo>> mOnClicked;
};
