#pragma once
// How the shared top bar and its layer look while a view is on top. A view takes one of the presets and says its title:
//
//   void MailView::OnCreateProvider() {
//       SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("mail"));
//   }
//
// A change made while the view is on top is seen at once.

#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Enum.h"
#include "ui/style/StyleIds.h"

class UIActionBarBaseView;

// NORMALBG: the bar has a background. MUTEX: it stands above the view instead of lying over it.
enum class EProviderType {
    None = 0,
    Main = 1,
    NORMAL_BACK = 2,
    NORMAL_BACK_MUTEX = 3,
    NORMAL_BACK_SETTING = 4,
    NORMAL_BACK_SHOP = 5,
    NORMAL_BACK_MORE = 6,
    NORMAL_BACK_HELP = 7,
    MATERIAL_BACK = 8,
    TITLE_BACK = 9,
    TITLE_BACK_NORMALBG_MUTEX = 10,
    TITLE_BACK_HELP_NORMALBG_MUTEX = 11,
    TITLE_BACK_SETTING_NORMALBG_MUTEX = 12,
    TITLE_BACK_RESET_NORMALBG_MUTEX = 13,
    TITLE_BACK_MORE_NORMALBG_MUTEX = 14,
    TITLE_BACK_SHOP_NORMALBG_MUTEX = 15,
    TITLE_BACK_RETURN_NORMALBG_MUTEX = 16,
    TITLE_BACK_Decompose_NORMALBG_MUTEX = 17,
    TITLE_BACK_OFFICEEFFECT_NORMALBG_MUTEX = 18,
    TITLE_NORMAL_BACK_STAGE_REWARD = 19,
    TITLE_NORMAL_BACK_STAGE_REWARD_STORYBOOK = 20,
    TITLE_CLOSE_NORMALBG = 21,
    TITLE_BACK_EDIT_NORMALBG_MUTEX = 22,
    TITLE_BACK_SOCIAL_MUTEX = 23,
};

// Up to 99: buttons that call the view. From 100 on: items of their own, which handle their clicks themselves.
enum class EButtonType {
    NORMAL = -1,
    GO_BACK = 0,
    SETTING = 1,
    MORE = 2,
    HELP = 3,
    CLOSE = 4,
    RESET = 5,
    Decompose = 6,
    RETURN = 7,
    EDIT = 8,
    SOCIAL = 9,
    SHOP = 100,
    PLAYER_INFO = 101,
    STAGE_REWARD = 102,
    OFFICE_EFFECT = 103,
    EventSchedule = 104,
    STORYBOOK_REWARD = 105,
    QuestionnaireRank = 106,
    MAX = 107,
};
ENUM_NAMES(EButtonType, NORMAL, GO_BACK, SETTING, MORE, HELP, CLOSE, RESET, Decompose, RETURN, EDIT, SOCIAL, SHOP,
           PLAYER_INFO, STAGE_REWARD, OFFICE_EFFECT, EventSchedule, STORYBOOK_REWARD, QuestionnaireRank, MAX)

enum class EBtnAnchorType { enLeft = 0, enRight = 1 };
// UNABlE hides the bar. TITLE_MATERIAL shows the title and the resources; no view uses it yet.
enum class EActionBarStyle { UNABlE = -1, NORMAL = 0, TITLE_BAR = 1, MATERIAL_BAR = 2, TITLE_MATERIAL = 3 };
enum class EActionBarBGStyle { NONE = -1, NORMAL = 0 };
enum class EMaterialType { NONE = -1, NORMAL = 0 };
// The bars over the parts of a phone's screen that are cut out.
enum class EShowSafeBound { enNone = 0, enUpSafeBound = 1, enDownSafeBound = 2, enDoubleSafeBound = 3 };
ENUM_NAMES(EShowSafeBound, enNone, enUpSafeBound, enDownSafeBound, enDoubleSafeBound)
enum class EnumSafeBoundStyle {
    None = 0,
    NormalActionbarViewTopSafeBar = 1,
    NormalActionbarViewBottomSafeBar = 2,
    CamouflageTopSafeBar = 3,
    CamouflageBottomSafeBar = 4,
};

class UIActionProvider : public Counted {
public:
    struct ActionItem {
        EBtnAnchorType AnchorType;
        EButtonType BtnType;
        Callback<> OnClickButton;
    };
    // What has to be shown anew.
    enum class Change { Bar, Title, Layer };
    Callback<Change> OnChange;  // of whoever shows it now

    Ptr<UIActionProvider> Reset();
    Ptr<UIActionProvider> SetType(EProviderType type, UIActionBarBaseView& view);

    Ptr<UIActionProvider> SetTitle(const std::string& text, TextStyleEnum style = TextStyleEnum::Grande_Title_Large_);
    Ptr<UIActionProvider> SetTitle(const std::string& titleStr, const std::string& iconStr,
                                   const std::string& iconDescStr);
    Ptr<UIActionProvider> SetActionBarStyle(EActionBarStyle style) { return Set(mLook.ActionBarStyle, style); }
    Ptr<UIActionProvider> SetActionBarBGStyle(EActionBarBGStyle style) { return Set(mLook.ActionBarBGStyle, style); }
    Ptr<UIActionProvider> SetMaterialType(EMaterialType type) { return Set(mLook.MaterialType, type); }
    void AddActionItem(EBtnAnchorType anchor, EButtonType item, Callback<> click = nullptr);
    void RemoveActionItem(EButtonType actionBtn);

    Ptr<UIActionProvider> SetIsMutex(bool isMutex) { return Set(mLook.IsMutex, isMutex, Change::Layer); }
    Ptr<UIActionProvider> SetNeedBlockScene(bool block) { return Set(mLook.NeedBlockScene, block, Change::Layer); }
    Ptr<UIActionProvider> SetShowSafeBound(EShowSafeBound show);

    struct Look {
        EActionBarStyle ActionBarStyle = EActionBarStyle::UNABlE;
        EActionBarBGStyle ActionBarBGStyle = EActionBarBGStyle::NONE;
        EMaterialType MaterialType = EMaterialType::NONE;
        EShowSafeBound ShowSafeBound = EShowSafeBound::enDoubleSafeBound;
        EnumSafeBoundStyle UpSafeBoundStyle = EnumSafeBoundStyle::None, BelowSafeBoundStyle = EnumSafeBoundStyle::None;
        bool IsMutex = false;        // the bar stands above the view instead of lying over it
        bool NeedBlockScene = true;  // nothing of the scene is seen behind the view
        TextStyleEnum eTitleStyle = TextStyleEnum::Grande_Title_Medium_;
        std::string sTitleText, sTitleIconStr, sTitleIconDescStr;
        std::vector<ActionItem> OptionMenuItems;
    };
    const Look& GetLook() const { return mLook; }

private:
    template <class T>
    Ptr<UIActionProvider> Set(T& field, T value, Change change = Change::Bar) {
        field = value;
        OnChange(change);
        return this;
    }
    Look mLook;
};
