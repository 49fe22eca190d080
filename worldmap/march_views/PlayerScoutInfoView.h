#pragma once
// The alert before a scout is sent: the target, how long it will take, and the food that it costs.

#include "ui/alerts/UIAlertBody.h"

class BaseTileModel;
class RenderTextureImageHandle;
class SFSObject;

class PlayerScoutInfoView : public UIAlertBody {
public:
    static void Open(const Ref<BaseTileModel>& model, const std::string& targetName);

private:
    void OnBind(Binder& node) override;
    void ShowTarget(const Ref<BaseTileModel>& model, const std::string& targetName);
    void ShowHead();
    void ShowCost(const SFSObject& reply);
    void OnClickScout();

    Ref<BaseTileModel> mTarget;
    int64_t mFoodCost = 0;  // 0 until the reply. If he sends the scout before, the reply to the march corrects his food
    Ref<RenderTextureImageHandle> mSnapshot;
    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mNameText, mPlaceText, mCostText, mTimeText;
    Ref<Node> mCosts, mBusyIndicator;
};
