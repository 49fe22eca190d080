#pragma once
// Short texts that appear above the windows, move and fade by themselves. Nobody shows any yet: the game's notices are
// toasts (ui/toasts/), which wait for each other. These don't:
//
//   UITips::PopupTip("+500", 28, 1);                      rises and fades
//   UITips::PopupTipWithUnique("Level 3", 28, 1);         replaces the one that it showed last
//   UITips::PopupTipForHUD(bubble, "-120", 24, red, {0, 0}, {0, 60});
//
// Positions are in points of the parent, times in seconds.

#include "ui/core/UIObject.h"

class AdvancedImage;
class Font;
class Text;
class Tween;

class UITips : public UIItem {
public:
    static constexpr Vector2 TIP_BG_PADDING_SIZE{100, 18};
    static constexpr Vector2 TIPS_POPUP_POSITION{0, -300}, TIPS_POPUP_POSITION_INCR{0, 200};

    // ---- tips that come and go ----
    static void PopupTip(const std::string& text, int fontSize, float duration);
    static void PopupTip(const std::string& text, int fontSize, Vector2 from, Vector2 to, float duration,
                         float delay = 0);
    static void PopupTipWithUnique(const std::string& text, int fontSize, float duration);
    static void PopupTipWithUnique(const std::string& text, int fontSize, Vector2 from, Vector2 to, float duration);
    static void FlyInScreenWithUnique(const std::string& text, int fontSize, float duration);  // from the right
    static void ShowTip(const std::string& text, int fontSize, float duration);                // stands still
    // Grows out of a node that follows something on the screen, and ends with it.
    static void PopupTipForHUD(Ptr<Node> parent, const std::string& text, int fontSize, const Color& color,
                               Vector2 positionFrom, Vector2 positionTo);

    // ---- a tip of the caller's own ----
    static Ref<UITips> GetTip();
    static Ref<UITips> GetTip(const std::string& text, int fontSize);
    static void RecycleTip(const Ref<UITips>& tip);
    static void ReleaseTipsPool();  // those on the screen still finish

    // Moves, then fades; whatever it did before ends.
    Ref<Tween> Popup(const std::string& text, int fontSize, Vector2 from, Vector2 to, float duration,
                     float fadeoutDuration);
    void SetText(const std::string& text);
    void SetText(const std::string& text, int fontSize);
    void PreferredSize();  // as large as its text
    void SetBGActive(bool active);
    void SetFont(Ptr<Font> font);
    void SetTextColor(const Color& color);
    void SetBGColor(const Color& color);
    void SetAlpha(float alpha);

protected:
    void OnBind(Binder& node) override;

private:
    void RecycleAfter(Ptr<Tween> steps);

    Ref<AdvancedImage> mBackground;
    Ref<Text> mText;
    Ref<Tween> mFlight;
};
