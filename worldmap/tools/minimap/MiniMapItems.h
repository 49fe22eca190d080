#pragma once
// The markers of the mini-map. A tap on one leads to where it stands.

#include "ui/core/UIObject.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"
#include "worldmap/tools/minimap/MiniMapModel.h"

class ModelImage;
struct ServerListInfo;

class MiniMapItem : public UIItem {
public:
    void InitMiniMapItem(EnumMiniMapType type, Callback<> onTap);

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mPointerImage;
    Callback<> mOnTap;
};

// A marker with the model of what stands there.
class MiniMap3DRawItem : public UIItem {
public:
    void InitMiniMapItem(const TileAsset& model, float scale, Callback<> onTap);

private:
    void OnBind(Binder& node) override;

    Ref<ModelImage> m3DRawImage;
    Callback<> mOnTap;
};

// A kingdom beside the one that is shown.
class MiniMapServerItem : public UIItem {
public:
    void InitMiniMapServerItem(Ref<::ServerListInfo> info, Callback<MiniMapServerItem*> onTap);

    Ref<::ServerListInfo> ServerListInfo;

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mNameText;
    Callback<MiniMapServerItem*> mOnTap;
};
