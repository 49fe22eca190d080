#pragma once
// The label of nearly every view. Its look comes from a style; a text that is higher than its place is drawn smaller.

#include "ui/style/UIControlUtilitys.h"

class StyledText : public Text {
public:
    Ptr<const TextStyle> CurrentStyle() const { return mCurrentStyle; }  // none after an id that no style has
    // Does nothing if it has that style already, so that a colour set by code stays.
    void SetStyle(TextStyleEnum styleType);
    void SetStyle(Ptr<const TextStyle> style);
    EnumTextStyleColorOverride ColorOverride() const { return mColorOverride; }
    void SetColorOverride(EnumTextStyleColorOverride colorOverride);

    bool IsForceBestFit() const { return mIsForceBestFit; }
    void SetForceBestFit(bool force);
    void SetPreferredSize();
    int32_t ScaleMin() const { return mScaleMin; }  // a text of just this font size is never drawn smaller
    void SetScaleMin(int32_t size);

    void SetColor(const Color& newColor) override;
    void OnWake() override;
    void OnGrown() override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override;

private:
    void UpdateStyle();
    void ApplyAuthored();

    const TextStyle* mCurrentStyle = nullptr;  // lives as long as the program
    TextStyleEnum mAuthored = NoTextStyle;     // by the template, or copied from another label
    EnumTextStyleColorOverride mColorOverride = EnumTextStyleColorOverride::None;
    bool mIsForceBestFit = false;
    int32_t mScaleMin = 13;
};
