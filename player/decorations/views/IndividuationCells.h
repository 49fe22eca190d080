/*
 * Declares the cells that show decorations, categories, colours and effects, and a helper that
 * lists the items a badge needs. The owner fills a cell, tells it whether it is selected, and
 * learns of taps through its ClickCallback where it has one; the cells don't choose a selection
 * themselves.
 */
#pragma once
// The small parts of the decoration window.

#include "player/decorations/PersonalDecoInfo.h"
#include "ui/core/UIObject.h"

// The name is enough for a Ref member; the source file includes the whole class.
class HQSkin3DView;

// A bubble or a plate with its ornaments.
class DecoPicture : public UIItem {
public:
    void ShowDecoration(const PersonalDecoInfo& info);

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mBack, mIcon, mSecondIcon;
};

class IndividuationCell : public UIItem {
public:
    void Binding(const Ref<PersonalDecoInfo>& info);
    void SetSelected(bool isSelected);
    Callback<Ref<PersonalDecoInfo>> ClickCallback;

private:
    void OnBind(Binder& node) override;
    void ShowTime();
    void ShowTimeLeft();
    void ShowPicture();

    // Kept after Binding(), because taps and the end of the countdown use it later.
    Ref<PersonalDecoInfo> mDecoration;
    Ref<AdvancedImage> mBackground, mIcon;
    Ref<HQSkin3DView> mCity;
    Ref<DecoPicture> mPicture;
    Ref<Node> mLock;
    Ref<StyledText> mName;
    Ref<CountdownLabel> mTimeLeft;
};

struct IndividuationTopModel {
    EnumPersonalCategory Type;
    // Name is a text key and Icon a key for the icon table. Both are bare pointers, so the strings
    // must outlive the model, as literals do.
    const char *Name, *Icon;
};

class IndividuationTopCell : public UIItem {
public:
    void ShowView(const IndividuationTopModel& category, bool isSelected);
    Callback<> ClickCallback;

private:
    void OnBind(Binder& node) override;

    Ref<Node> mSelectedMark;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName;
};

class IndividuationColorBtnCell : public UIItem {
public:
    void ShowView(const PersonalDecoInfo& info, bool isSelected);
    Callback<> ClickCallback;

private:
    void OnBind(Binder& node) override;

    Ref<Node> mSelectedMark;
    Ref<AdvancedImage> mSwatch;
};

class IndividuationEffectCell : public UIItem {
public:
    // The index is the row's place in the list and affects only the striping.
    void ShowView(int32_t effectId, float effectValue, int index);

private:
    void OnBind(Binder& node) override;
    void OnClickHelp();

    Ref<Node> mBackground, mHelpButton;
    Ref<StyledText> mName, mValue;
    // Remembered for the help button, which looks up its text when tapped.
    int32_t mEffectId = 0;
};

// Cards of what it takes to combine a badge, each with "held/needed".
void ShowNeedItems(UIContainer& view, Ptr<Node> node, const PersonalDecoInfo& badge);
