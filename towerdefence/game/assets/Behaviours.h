#pragma once
// Small components for the templates of the tower defence: delays, holders, and what follows the camera. The present
// templates have none of them.

#include "engine/assets/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Image.h"
#include "engine/world/Camera.h"
#include "foundation/toolkit/LightmapDataController.h"

namespace TD {

// ---- in time ----

class DelayCall : public Component {
public:
    float m_DelayTime = 1;
    SafeAction<> m_Handle;

    void OnStart() override { StartRoutine(Delay()); }
    void ListFields(Fields& f) override { f("delayTime", m_DelayTime); }

private:
    Routine Delay();
};

class DelayDestroy : public DelayCall {
public:
    void OnWake() override;
};

// For trials: runs routines one after the other, each with a line in the log.
class CoroutineCom : public Component {
public:
    Routine OnIEnumeratorFunc(std::vector<Routine> func);
};

// ---- holders ----

// Makes a copy of a template at its start.
class TemplateHolder : public Component {
public:
    Ref<Node> Parent;
    Ref<Template> Asset;
    SafeAction<> InnerCall;  // once, when the copy is there

    Ptr<Node> GetTemplateInstance() const { return mCopy; }
    void AddLoadedCall(Callback<> call);  // replaces a waiting one
    void Destroy();

    void OnStart() override;
    void ListFields(Fields& f) override { f("parent", Parent)("asset", Asset); }

private:
    Ref<Node> mCopy;
    Callback<> mOnLoaded;
};

class AssetHolder : public Component {
public:
    Ref<::Asset> Asset;
    void ListFields(Fields& f) override { f("asset", Asset); }
};

class SetLayer : public Component {
public:
    int32_t m_Layer = 0;
    Ref<TemplateHolder> m_TemplateHolder;

    void OnSetLayer();
    void ListFields(Fields& f) override { f("layer", m_Layer)("holder", m_TemplateHolder); }
};

// Lightmaps work as everywhere else: they are applied at the start, or on request.
using TemplateLightmapDataTD = LightmapDataController;
class TemplateLightmapData : public LightmapDataController {
public:
    void LoadLightmap() { Load(); }
    void OnStart() override {}
};

// ---- what is shown ----

class TextureFitScreen : public Component {
public:
    bool m_FitWidth = false;
    bool m_FitSize = true;  // it has still to be fitted
    Vector2 m_RefScreenSize;
    Vector3 m_RefTransformSize{1, 1, 1};
    Ref<Node> m_TextureTransform;

    void OnLateUpdate() override;
    void ListFields(Fields& f) override {
        f("fitWidth", m_FitWidth)("refScreenSize", m_RefScreenSize)("refTransformSize", m_RefTransformSize)(
            "texture", m_TextureTransform);
    }
};

// A mask that cuts the models below it, too.
class MaskEx : public Mask {
public:
    void Change();
    void OnStart() override { Change(); }
    void OnRectChanged() override;
};

// Sprites, one after the other.
class StartAnimation : public Component {
public:
    Ref<Image> ImageSource;
    RefList<Sprite> SpriteFrames;
    float FPS = 15;
    bool IsPlaying = false, Foward = true, AutoPlay = false, Loop = false, AutoHide = false;
    Callback<> OnFinish;

    void Play();
    void PlayReverse();
    void Pause() { IsPlaying = false; }
    void Resume() { IsPlaying = true; }
    void Stop();
    void Rewind();
    void SetSprite(int32_t index);

    void OnEnable() override;
    void OnUpdate() override;
    void ListFields(Fields& f) override {
        f("image", ImageSource)("frames", SpriteFrames)("fps", FPS)("autoPlay", AutoPlay)("loop", Loop)("autoHide",
                                                                                                        AutoHide);
    }

private:
    int32_t mFrame = 0;
    double mSecondsSinceFrame = 0;
};

// Faces the camera while it is on the screen and near enough.
class Billboard : public Component {
public:
    Ref<Camera> m_LookAtCamera;  // none: the main one
    Callback<bool> m_VisiableChangedCall;
    bool m_UsePosition = false;  // true: turned along the line from the camera; false: turned like the camera
    float m_FarDist = 100;

    void Reset() { mWasVisible = true; }
    void OnUpdate() override;
    void ListFields(Fields& f) override {
        f("camera", m_LookAtCamera)("usePosition", m_UsePosition)("farDist", m_FarDist);
    }

private:
    bool mWasVisible = true;
};

// Keeps a part of a window over something in the world.
class HudBinder : public Component {
public:
    Ref<Node> m_FollowObj, m_ParentRect, m_Rect;
    Ref<Camera> m_WorldCameraCamera;

    void UpdateOnce();
    void OnUpdate() override { UpdateOnce(); }
    void ListFields(Fields& f) override {
        f("follow", m_FollowObj)("parentRect", m_ParentRect)("rect", m_Rect)("camera", m_WorldCameraCamera);
    }
};

}  // namespace TD
