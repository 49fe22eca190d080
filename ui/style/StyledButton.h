#pragma once
// A button that takes its look from a style: a picture and a label for each state. It shrinks a little while pressed.

#include "engine/ui/controls/Selectable.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/style/StyledText.h"

class Tween;

class StyledButton : public Button {
public:
    Ptr<const ButtonStyle> CurrentStyle() const { return mCurrentStyle; }
    ButtonStyleEnum StyleId() const { return mCurrentStyle ? mCurrentStyle->Uid : mAuthored; }  // also before it wakes
    void SetStyle(ButtonStyleEnum styleType);  // does nothing if it has that style already
    void SetStyle(Ptr<const ButtonStyle> style);
    void SetNativeSize();  // the style's, else that of its picture

    Ptr<Image> BG();  // makes one when there is none
    void SetBG(Ptr<Image> image) { mBackground = image; }

    // ---- the label: none while the style hides texts ----
    Ptr<StyledText> TextComponent() const { return mLabel; }
    std::string buttonText() const { return mLabel ? mLabel->GetText() : ""; }
    void SetButtonText(const std::string& text);
    void RestoreInitialTextStyle();                    // brings the label back
    void RestoreInitialTextSize();                     // nobody calls it yet
    void SetButtonTextStyle(TextStyleEnum textStyle);  // NoTextStyle removes the label
    void DeleteButtonTextComponent();
    static void InitTextRectSize(Ptr<StyledText> styledText);
    // The text of a button without a drawn template: "Close" for a node "mBtnClose".
    static std::string PurposeOf(std::string nodeName);

    void OnWake() override;
    void OnStart() override;
    void OnDisable() override;
    void OnGrown() override;
    void OnPointerDown(PointerEvent* event) override;
    void OnPointerUp(PointerEvent* event) override;
    void ListFields(Fields& f) override;

protected:
    void OnStateChanged(ControlState now) override;
    void ShowLook(Ptr<Sprite> picture, TextStyleEnum textStyle);  // none of either: the normal ones

private:
    void FindLabel();
    Ptr<StyledText> CreateStyleText();
    void TweenScale(float to);
    Vector3 ScaledTo(float size) const;

    Ref<StyledText> mLabel;
    Ref<Image> mBackground;
    const ButtonStyle* mCurrentStyle = nullptr;  // lives as long as the program
    ButtonStyleEnum mAuthored = NoButtonStyle;   // by the template, or copied from another button
    bool mSaysPurpose = false;                   // as its template isn't drawn yet: see PurposeOf
    Ref<Tween> mScaling;
};
