#pragma once
// A hero's model, which a finger turns and a tap moves; the photo while that is downloaded, or where there is none.
// The template "herosystem/prefab/heroportrait" has its three nodes: m_layerHero3D, m_nodeHero, m_nodeHero/m_sprHero.

#include "engine/core/Disposable.h"
#include "engine/ui/Image.h"

class HeroCardInfo;
class HeroModeConfig;
class HeroPhotoItem;
class UIHero3DDLCWrapper;

enum class EnumHeroLargeCardLayout { Normal, PhotoPartOnly, CustomizeBG };

class Hero3DView : public Counted {
public:
    // Without `photoFrame` the photo's parent is its box. A viewSize of -1 keeps the camera's.
    Hero3DView(Ptr<RawImage> image3D, Ptr<Image> image2D, Ptr<Node> photoFrame = nullptr, bool isHeroCardLarge = true,
               float viewSize = -1, float heroOffsetY = 0);
    void OnMade() override;

    // With CustomizeBG the sprite `bgName` is behind the hero; "0black" is plain.
    void Show(const HeroCardInfo& info, EnumHeroLargeCardLayout layout, const std::string& bgName,
              bool isShowHeroEffect);
    void Destroy();  // in its owner's OnDestroy

    static inline float sMovespeednum = 9.5f;  // how fast a finger turns a hero; 19 is a degree a pixel
    float Yaw() const { return mYaw; }
    static float ClampAngle360(float angle);
    static bool IsBigStyle(EnumHeroLargeCardLayout layout) { return layout != EnumHeroLargeCardLayout::PhotoPartOnly; }
    static std::string GetBgUrl(const HeroModeConfig& config, EnumHeroLargeCardLayout layout,
                                const std::string& bgName);

private:
    void OnLoad3dOK();
    void OnUp();
    void Turn(float pixels);

    Ref<RawImage> mModelPicture;
    Ref<Node> mPhoto, mPhotoFrame;
    Ref<HeroPhotoItem> mPhotoItem;
    Ref<UIHero3DDLCWrapper> mModelLoader;
    SerialDisposable mDelayedLoad;
    bool mShowsEffect = false;
    float mYaw = 0, mYawAtTouch = 0;
};
