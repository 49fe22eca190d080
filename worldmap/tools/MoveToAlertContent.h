#pragma once
// Asks for a place: a kingdom and, on the map, a position. The caller then goes there. The last input is shown again
// the next time.

#include "ui/alerts/UIAlertBody.h"

enum class EnumMoveToAlertType { WorldMap = 0, ServerList = 1 };  // the latter asks for the kingdom only

class MoveToAlertContent : public UIAlertBody {
public:
    using Chosen = Callback<int32_t, int32_t, int32_t>;  // the battle field, x, y

    static void Open(EnumMoveToAlertType type, Chosen onConfirmNavigate);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnKingdomChanged();
    void OnClickGoto();

    Ref<Node> mKingdomRow, mNoSuchKingdomMark, mPlaceRow;
    Ref<StyledText> mKingdomText;
    Ref<InputField> mKingdomField, mXField, mYField;
    Chosen mOnConfirm;
};

// Lies over the whole screen until the first tap, which runs the action and reaches nothing else.
class BlockView : public UIView {
public:
    static void Open(Callback<> action);

private:
    void OnBind(Binder& node) override;

    Callback<> mOnClick;
};
