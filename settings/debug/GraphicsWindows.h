#pragma once
// Developers' windows that change how things look, until the program ends.

#include "engine/object/Node.h"
#include "ui/tools/RenderWindow.h"

// While it is shown, the scene takes no touch.
class DebugOtherWindow : public RenderWindow {
protected:
    void OnVisibleChanged() override;
    void OnRender() override;

private:
    void LockCity();
    float mColor = 0;
    Vector3 mOffset;
    Ref<Node> mCityHead;  // where things hang over a city's head on the map
};

// Sets how large names and bars over objects are, near and far.
class CameraDebugWindow : public RenderWindow {
protected:
    void OnRender() override;
};

class DebugStaticDataAdjustWindow : public RenderWindow {
protected:
    void OnInitialized() override;
    void OnRender() override;

private:
    std::string mRotation, mOutlineX, mOutlineY;
};

class FontDebugWindow : public RenderWindow {
protected:
    void OnRender() override;
};

// Chooses how much is drawn.
class PerformenceWindow : public RenderWindow {
protected:
    void OnRender() override;

private:
    void ApplySelected();
    int mSelected = 0;  // of the modes; -1: none
};

class QualitySettingWindow : public RenderWindow {
protected:
    void OnInitialized() override;
    void OnRender() override;

private:
    void ChangeResolution(float scale);
    Vector2 mInitScreen;
    float mResolutionScale = 1;
};
