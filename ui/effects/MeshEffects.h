#pragma once
// Changes to how a text or an image is drawn, for templates. None has one yet: StyledOutline draws the usual outlines.

#include "engine/ui/MeshEffect.h"

// A line around each letter, in the colour _OutlineColor of the text's material; black without one.
class UITextOutline : public MeshEffect {
public:
    float Size = 1.5f;  // in the text's units
    void ModifyMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override { f("size", Size); }
};

// More room between the letters of each line; the first stays.
class TextSpacing : public MeshEffect {
public:
    float Spacing = 1;
    void ModifyMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override { f("textSpacing", Spacing); }
};

// Colours from one side to the other, in place of the graphic's own.
class HorizontalGradient : public MeshEffect {
public:
    Color Left{1, 1, 1, 1}, Right{0, 0, 0, 1};
    void ModifyMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override { f("left", Left)("right", Right); }
};
class VerticalGradient : public MeshEffect {
public:
    Color Top{1, 1, 1, 1}, Bottom{0, 0, 0, 1};
    void ModifyMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override { f("top", Top)("bottom", Bottom); }
};

// Shows several graphics in grey while it is on.
class GraphicColorSetter : public Component {
public:
    Ref<::Material> ColorChangeable;  // what they are drawn with then
    Color MulColor;
    std::vector<Ref<Graphic>> Targets;

    void OnUpdate() override { UpdateColor(1); }
    void OnDisable() override { UpdateColor(0); }
    void OnDestroy() override;
    void ListFields(Fields& f) override;

private:
    void UpdateColor(float grey);

    Ref<::Material> mColorSetterMaterial;  // a copy of its own
};
