/*
 * Shows the king's blessing in its three states: none yet, drawn, and in force. RefreshView() sets
 * the whole page from the activity's model, and the replies to the info and activation requests
 * lead back to it. A draw is different: its reply starts PlayDraw(), which runs quickly through
 * the possible blessings for two seconds, and EndDraw() then refreshes the page and reveals the
 * result. While mIsDrawing is set, other refreshes are held off. One timer field serves both the
 * slow and the quick run of blessings.
 */
#include "activities/draws/kingblessing/ActivityKingBlessingView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "config/general/KingdomTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"

namespace KingBlessing {

namespace {

// One character of the value.
class KingBlessingDigit : public UIItem {
public:
    // The pictures are named after their characters, so '7' takes the one ending in "7". The per
    // cent sign is spelled out as "percent".
    void Binding(char sign) {
        mDigit->SetHotImageId("icon_king_blessing_effect_value_" +
                              (sign == '%' ? std::string("percent") : std::string(1, sign)));
    }

private:
    void OnBind(Binder& node) override { node("mSprDigit", mDigit); }

    Ref<UIHotImage> mDigit;
};

// Whether a value is a percentage comes from the configuration's list and not from the value.
bool IsPercent(GameEffect effect) {
    return std::ranges::count(King_Blessing_EffectConfig::ListKingBlessingEffectPercent(), effect) > 0;
}

// Rounds to a whole number, so the row of digits never needs a decimal point: 25 gives "25%" for
// an effect in the list and "25" for another.
std::string WithPercent(GameEffect effect, float value) {
    return Format("{0:0}", value) + (IsPercent(effect) ? "%" : "");
}

// Blessings that lower a price. Their value is the per cent that he still pays; the page shows what he saves.
bool IsPrice(GameEffect effect) {
    return effect == GameEffect::EFFECT_SALE || effect == GameEffect::BLACK_MARKET_COIN_REDUCE;
}

// Builds the text from the inside out: first the number, then its unit, then the direction. With
// Type1 = 2, Type3 = 1 and Type2 = 1, a value of 5 becomes "5", "Lv.5" and at last "Lv.5 more". An
// unknown direction gives an empty text.
std::string ValueLine(const King_Blessing_EffectConfigLine& format, GameEffect effect, float value) {
    // The values of Type1, Type2 and Type3 (the unit of a number). Others have no text of their own.
    enum Form { Number = 2 };
    enum Direction { More = 1, Less = 2 };
    enum Unit { Levels = 1, Pieces = 2 };
    // The caller has already turned the value into the saving, and the table's types play no part
    // for these effects.
    if (IsPrice(effect)) return Lang::GetString("king_bleass_buff_desc2", Format("{0:0}%", value));  // "{0} less"
    std::string text = WithPercent(effect, value);
    if (format.Type1 == Number && format.Type3 == Pieces)
        text = Lang::GetString(162821, text);  // "{0} {0:piece|pieces}"
    if (format.Type1 == Number && format.Type3 == Levels)
        text = Lang::GetString("activity_hero_class", text);                             // "Lv.{0}"
    if (format.Type2 == More) return Lang::GetString("king_bleass_buff_desc1", text);    // "{0} more"
    return format.Type2 == Less ? Lang::GetString("king_bleass_buff_desc2", text) : "";  // "{0} less"
}

// Grades 2 and 3 share a badge, as do 4 and 5. For other grades the name is empty, and
// RefreshView() hides the badge.
std::string GradeIcon(int32_t grade) {
    if (grade == 2 || grade == 3) return "E_benefit";
    return grade == 4 || grade == 5 ? "E_super_value" : "";
}

}  // namespace

ActivityKingBlessingView::ActivityKingBlessingView() : mActivity(GetActivity<KingBlessingActivity>()) {}

void ActivityKingBlessingView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mLblTip0", mRule)("mLblTip1", mWellDone)("mLblTip2", mInvitation);
    node("Stage/mReveal", mReveal)("Stage/mLasting", mLasting)("Stage/mSprEffect", mEffectIcon);
    node("Stage/mSprEffectLv", mGrade)("mLblEffectName", mEffectName)("mLblEffectDesc", mEffectDescription);
    node("mStackPanelValue", mDigits)("mLblEffectValue", mEffectValue);
    node("mNodeBtns", mButtons)("mNodeBtns/mLblRemainTimesCount", mBlessingsLeft);
    node("mNodeBtns/Buttons/mBtnBlessing", mBlessingButton, &ActivityKingBlessingView::OnClickBlessing);
    node("mNodeBtns/Buttons/mBtnBlessing/mNodeTip", mFreeDot);
    node("mNodeBtns/Buttons/mBtnActivation", mActivationButton, &ActivityKingBlessingView::OnClickActivation);
    node("mNodeActivationCountDown", mInForcePart);
    node("mNodeActivationCountDown/mLblActivationCountDown", mTimeLeft);
}

void ActivityKingBlessingView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "A blessing counts from the moment you activate it."
    mRule->SetText(Format("<i>{0}</i>", Lang::GetString("king_blessing_tip")));
    // The buttons depend on the requests under way, so they are set again whenever that number
    // changes.
    mActivity->RequestsUnderWay.Subscribe({this, &ActivityKingBlessingView::EnableButtons}).AddTo(Disposables());
    // The reply may arrive while a draw is being played, so it goes through the check for that.
    mActivity->SendGetKingBlessingInfoCommand({this, &ActivityKingBlessingView::RefreshUnlessDrawing});
    // Shows what the model holds already, without waiting for the reply.
    RefreshView();
}

// A refresh in the middle of a draw would stop the quick run and show the result too early.
// Nothing is lost by leaving it out, since EndDraw() refreshes from the model anyway.
void ActivityKingBlessingView::RefreshUnlessDrawing() {
    if (!mIsDrawing) RefreshView();
}

// ---- how it stands ----

void ActivityKingBlessingView::RefreshView() {
    const KingBlessingModel& model = mActivity->Model;
    const bool isInForce = model.ActivationStatus == BlessingStatus::InForce;
    // A blessing in force has also been drawn, so everything that depends on isDrawn covers both
    // states.
    const bool isDrawn = isInForce || model.ActivationStatus == BlessingStatus::Drawn;
    mBlessingsLeft->SetText(Lang::GetString(164408) + Format("{0}/{1}",  // "Blessings left: "
                                                             model.ActivationTotalNum - model.ActivationCurNum,
                                                             model.ActivationTotalNum));
    ShowPrice();
    // "Ask again", "Ask for a blessing"
    mBlessingButton->SetButtonLabelString(Lang::GetString(isDrawn ? 164410 : 164409));
    mActivationButton->SetActive(isDrawn);
    mButtons->SetActive(!isInForce);
    mInForcePart->SetActive(isInForce);
    // Switched off by each refresh; EndDraw() switches it on after its own, so the effect belongs
    // to a fresh draw alone.
    mReveal->SetActive(false);
    mLasting->SetActive(isInForce);
    mWellDone->SetText(isDrawn ? Lang::GetString(Lang::WellDone) : "");
    mInvitation->SetText(isDrawn ? "" : Lang::GetString(164412));  // "Ask the king for his blessing."
    const std::string grade = isDrawn ? GradeIcon(model.EffectLv) : "";
    mGrade->SetActive(!grade.empty());
    mGrade->SetHotImageId(grade);
    // Ends the slow or the quick run, whichever is going on. Otherwise it would go on replacing
    // the drawn blessing; ShowDrawableBlessings() starts a new run if it is needed.
    mRandomEffectTimer.Dispose();
    ShowCountdown();
    if (isDrawn)
        ShowDrawnBlessing();
    else
        ShowDrawableBlessings();
    EnableButtons();
}

void ActivityKingBlessingView::ShowDrawnBlessing() {
    ShowEffectDisplay(mActivity->Model.Drawn);
    ShowEffectDesc(mActivity->Model.Drawn);
}

// One after the other.
void ActivityKingBlessingView::ShowDrawableBlessings() {
    constexpr double secondsOfEach = 1;
    mEffectDescription->SetText("");
    // The timer's first call comes after a second, so the first blessing is shown by hand.
    ShowAnotherBlessing();
    mRandomEffectTimer = Timer::Every(secondsOfEach, {this, &ActivityKingBlessingView::ShowAnotherBlessing});
}

void ActivityKingBlessingView::ShowPrice() {
    const KingBlessingModel& model = mActivity->Model;
    mFreeDot->SetActive(model.IsFree());
    mBlessingButton->SetSpriteName(model.IsFree() ? "" : "ui_gold");
    mBlessingButton->SetNumberText(model.IsFree() ? Lang::GetString(138020)
                                                  : std::to_string(model.CostGold));  // "Free"
}

void ActivityKingBlessingView::ShowCountdown() {
    const KingBlessingModel& model = mActivity->Model;
    // An earlier countdown must not go on when the blessing is no longer in force.
    mTimeLeft->Stop();
    if (model.ActivationStatus != BlessingStatus::InForce) return;
    // At the end of the blessing the server is asked for the new state, instead of changing the
    // model here.
    const auto ask = [this] {
        mActivity->SendGetKingBlessingInfoCommand({this, &ActivityKingBlessingView::RefreshUnlessDrawing});
    };
    if (!AskForNext(*mTimeLeft, model.EffectEndTime, *mActivity, {this, ask}))
        mTimeLeft->Until(model.EffectEndTime);  // it outlasts the event
}

void ActivityKingBlessingView::EnableButtons() {
    const KingBlessingModel& model = mActivity->Model;
    const bool isIdle = !mIsDrawing && mActivity->RequestsUnderWay.Value() == 0 && !model.IsUsedUp();
    // A new draw is possible from both other states, as it may replace a blessing that is drawn
    // but not yet active.
    mBlessingButton->SetInteractable(isIdle && model.ActivationStatus != BlessingStatus::InForce);
    // Only a drawn blessing can be activated: before the draw there is none, and afterwards it is
    // in force.
    mActivationButton->SetInteractable(isIdle && model.ActivationStatus == BlessingStatus::Drawn);
}

// Another effect than the last one, as long as there is one.
void ActivityKingBlessingView::ShowAnotherBlessing() {
    const std::vector<Blessing>& all = mActivity->Model.Drawable;
    std::vector<Blessing> others;
    // Compares effects and not values, so the icon changes at each step even if one effect is
    // listed with several values.
    std::ranges::copy_if(all, std::back_inserter(others),
                         [this](const Blessing& each) { return each.Effect != mRandomBlessing.Effect; });
    // With a single effect in the list, others is empty and the same one is shown again.
    const std::vector<Blessing>& choice = others.empty() ? all : others;
    // No blessings to choose from, for instance before the model is filled: the display stays as
    // it is.
    if (choice.empty()) return;
    mRandomBlessing = choice[Random::Range(0, static_cast<int32_t>(choice.size()))];
    ShowEffectDisplay(mRandomBlessing);
}

void ActivityKingBlessingView::ShowEffectDisplay(const Blessing& blessing) {
    const int32_t id = static_cast<int32_t>(blessing.Effect);
    const Ptr<const King_Blessing_EffectConfigLine> format = King_Blessing_EffectConfig::GetDataById(id);
    // A price blessing with the value 80 means that he pays 80%, so the page shows 100 - 80 = 20.
    const float value = format && IsPrice(blessing.Effect) ? 100 - blessing.Value : blessing.Value;
    mEffectIcon->SetHotImageId(Format("icon_king_blessing_effect_{0}", id));
    mEffectName->SetText(Lang::GetString(Format("king_bleass_buff_name{0}", id)));
    // Without a line in the table there is no text for the value, but the icon, the name and the
    // digits are still set.
    mEffectValue->SetText(format ? ValueLine(*format, blessing.Effect, value) : "");
    const std::string signs = WithPercent(blessing.Effect, value);
    // One item for each character: "20%" fills three.
    ShowItems<KingBlessingDigit>(mDigits, std::vector(signs.begin(), signs.end()));
}

// A speed is also shown as the time that it saves.
void ActivityKingBlessingView::ShowEffectDesc(const Blessing& blessing) {
    std::string text = GameEffects().GetGameEffectDesc(blessing.Effect, WithPercent(blessing.Effect, blessing.Value));
    const auto format = King_Blessing_EffectConfig::GetDataById(static_cast<int32_t>(blessing.Effect));
    if (format && format->Type4 == 1) {
        // A speed of +25% does the work in 1 / 1.25 = 0.8 of the time, so it saves 20%; +100%
        // saves half.
        const float saved = (1 - 1 / (blessing.Value / 100 + 1)) * 100;
        // "This saves {0} of the time."
        text += " (" + Lang::GetString(163151, Format("{0:N0}%", saved)) + ")";
    }
    mEffectDescription->SetText(Replaced(text, "%%", "%"));  // some effects' texts have the sign themselves
}

// ---- what he does ----

void ActivityKingBlessingView::OnClickBlessing() {
    const KingBlessingModel& model = mActivity->Model;
    if (!HasGoldOrOffersShop(model.CostGold)) return;
    // "Ask the king for a blessing?", "The new blessing takes the place of the one..."
    const std::string question = Lang::GetString(model.ActivationStatus == BlessingStatus::None ? 164417 : 164414);
    const Callback<> draw = {
        this, [this] { mActivity->SendKingBlessingLotteryCommand({this, &ActivityKingBlessingView::PlayDraw}); }};
    if (model.IsFree())
        UIManager::CreateConfirmAlert(question, draw);
    else
        UIManager::CreateCurrencyConfirmAlert(question, Lang::GetString("confirm"), model.CostGold, draw);
}

void ActivityKingBlessingView::PlayDraw() {
    constexpr double secondsOfADraw = 2, secondsOfAnEffect = 0.05;
    // Set first, so that EnableButtons() below locks both buttons and a late info reply leaves the
    // display alone.
    mIsDrawing = true;
    mFreeDot->SetActive(false);
    mGrade->SetActive(false);
    // A change each 0.05 seconds gives about 40 of them in the 2 seconds of a draw.
    mRandomEffectTimer = Timer::Every(secondsOfAnEffect, {this, &ActivityKingBlessingView::ShowAnotherBlessing});
    mLotteryTimer = Timer::After(secondsOfADraw, {this, &ActivityKingBlessingView::EndDraw});
    EnableButtons();  // if the answer is late, no request is under way any more
}

void ActivityKingBlessingView::EndDraw() {
    // Cleared before RefreshView(), whose call of EnableButtons() would otherwise leave the
    // buttons locked.
    mIsDrawing = false;
    RefreshView();
    // After RefreshView(), which switches this part off.
    mReveal->SetActive(true);
}

void ActivityKingBlessingView::OnClickActivation() {
    // Runs only once he has confirmed; the reply then refreshes the page, which shows the
    // countdown if the blessing is in force.
    const auto activate = [this] {
        mActivity->SendKingBlessingActivateCommand({this, &ActivityKingBlessingView::RefreshUnlessDrawing});
    };
    UIManager::CreateConfirmAlert(Lang::GetString(164413), {this, activate});  // "The blessing begins at once..."
}

}  // namespace KingBlessing
