#pragma once
// The alert before a scout is sent: his target, the time that he will take, and the food that he needs.

#include "ui/alerts/UIAlertBody.h"

class BaseTileModel;
class RenderTextureImageHandle;
class SFSObject;

class PlayerScoutInfoView : public UIAlertBody {
public:
    static void Open(const Ref<BaseTileModel>& model, const std::string& targetName);

private:
    void OnBind(Binder& node) override;
    void SetModel(const Ref<BaseTileModel>& model, const std::string& targetName);
    void ShowHead();
    void ShowCost(const SFSObject& reply);
    void OnScoutClicked();

    Ref<BaseTileModel> mTileModel;
    int64_t mResourceCost = 0;  // food; 0 until the reply, and then the march's own reply corrects his stock
    Ref<RenderTextureImageHandle> mSnapshot;
    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mTilePoint, mCost, mTime;
    Ref<Node> mDynamicContent, mBusyIndicator;
};
