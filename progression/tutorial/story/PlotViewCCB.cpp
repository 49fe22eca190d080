/*
 * Shows one line of the story in an alert and tells the caller when to go on. Open looks the line
 * up, opens the view and hands it to ShowLine, which also picks the portrait, and then to
 * ShowChoice, which makes the view close at a tap or offers two buttons. Whichever way the view
 * goes, OnDestroy calls mGoNext. An answer that ends the story works by emptying mGoNext before
 * the view closes.
 */
#include "progression/tutorial/story/PlotViewCCB.h"

#include "app/audio/AudioSystem.h"
#include "app/platform/PublishHelper.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/combat/BattleTables.h"
#include "config/general/PresentationTables.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/PlayerPrefsHelper.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "progression/quests/QuestSystem.h"
#include "progression/tutorial/GuideSystem.h"
#include "settings/DownloadView.h"
#include "ui/ViewParts.h"
#include "ui/core/UIButton.h"
#include "ui/effects/AdvancedImage.h"

// Views own no text, so a Line must not outlive the row that it was filled from. It is used just
// while Open runs; what is needed longer is copied.
struct PlotViewCCB::Line {
    std::string_view Content, Figure, Name, Sound, Icon;
    bool IsOnTheRight;
};

struct PlotViewCCB::Choice {
    const char* Caption;
    bool GoesOn;
    void (*Act)() = [] {};
};

namespace {

constexpr int32_t downloadPlot = 9000100, chapterPlot = 10306030, decorationPlot = 28000100, speedUpPlot = 30150100,
                  leaguePlot = 51020000;

void EndTheLesson() { Systems().Guide()->GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true); }

void DownloadAllNow() {
    EndTheLesson();
    DownloadView::OpenAndDownload();
}

// The chapter is a template parameter because Choice::Act is a plain function pointer, which can't
// carry a captured value.
template <int32_t Index>
void ChooseChapter() {
    Systems().Quest()->ChapterQuestController.SendChapterTaskChooseCommandInGuide(Index);
}

void PutOffTheLeague() {
    EndTheLesson();
    PlayerPrefsHelper::SetLeagueRankGuide(false);
    PlayerPrefsHelper::SetLeagueRankTomorrow(TimeHelper::GetTomorrowTimeInSec());
}

bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
    return std::ranges::count(names, name);
}

// Speakers look towards the middle, but the pictures of some look the other way than most.
bool IsMirrored(std::string_view figure, bool isOnTheRight) {
    // Most pictures are used as they are on the left and mirrored on the right: "guide_woman" gets
    // scale 1 there and -1 here. "guide_rival" keeps scale 1 on both sides.
    if (!isOnTheRight) return figure == "g044_bust";
    return !IsOneOf(figure, {"guide_clown2", "guide_rival", "guide_enemy", "guide_huimie", "guide_mc"});
}

}  // namespace

// Without a line or without a view, goNext is called at once, so the guide isn't held up by a
// missing row.
void PlotViewCCB::Open(int32_t plotId, Callback<> goNext) {
    std::optional<Line> line;
    if (plotId == GuideController::RTS_STORY_GUIDE) {
        if (const auto row = Rts_Plot_IdConfig::GetDataById(NumberOrZero(Systems().Guide()->Controller.CurRTSStoryID)))
            line = {row->Content, row->Figure, row->Name, row->Sound, "", row->At == 1};
    } else if (const auto row = PlotConfig::GetDataById(static_cast<float>(plotId))) {  // that table's ids are floats
        // A float holds each whole number up to 16777216, but from there to 33554432 just the even
        // ones. 28000100 comes through unchanged, while 28000101 would be looked up as 28000100.
        // New ids of this size must allow for that. Here the side is a text, in the other table a
        // number.
        line = {row->Content, row->Figure, row->Name, row->Sound, row->Icon, row->At == "1"};
    }
    if (!line) Log::Error("PlotConfigLine is Null: {0}", plotId);
    const Ref<PlotViewCCB> view = line ? OpenAlert<PlotViewCCB>() : nullptr;
    if (!view) return goNext();
    view->mGoNext = std::move(goNext);
    view->ShowLine(*line);
    view->ShowChoice(plotId);
}

void PlotViewCCB::OnBind(Binder& node) {
    node("mAround", mAround);
    node("m_mainNode", mAnimation);
    node("m_mainNode/mIconNode/mIconSpr", mLeftPortrait);
    node("m_mainNode/mIconNode/mIconSpr_R", mRightPortrait);
    node("m_mainNode/m_txtNode", mTextPanel);
    node("m_mainNode/m_txtNode/m_nameText", mName);
    node("m_mainNode/m_txtNode/mPanel/mNodeSubIcon", mSmallIcon);
    node("m_mainNode/m_txtNode/mPanel/m_contentText", mText);
    node("m_mainNode/m_txtNode/m_nextNode", mNextMark);
    node("m_mainNode/m_txtNode/mNodeBtns", mChoice);
    // ShowChoice sets what these two do.
    node("m_mainNode/m_txtNode/mNodeBtns/mBtnConfirm", mConfirmButton, [] {});
    node("m_mainNode/m_txtNode/mNodeBtns/mBtnCancel", mCancelButton, [] {});
}

void PlotViewCCB::OnDestroy() {
    UIAlertBody::OnDestroy();
    // Emptied before it is called, so that it can't run a second time, even if the next step leads
    // back into this view.
    std::exchange(mGoNext, nullptr)();
}

void PlotViewCCB::ShowLine(const Line& line) {
    if (!line.Sound.empty()) Systems().Audio()->PlayDub(std::string(line.Sound));
    mName->SetText(Lang::GetString(line.Name));
    mText->SetText(Lang::GetString(line.Content));
    mSmallIcon->SetActive(!line.Icon.empty());
    if (!line.Icon.empty()) mSmallIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(line.Icon)));
    ShowPortrait(line);
}

// Our story has only "guide_woman" and "figure_pilot"; the other names are for tables that bring more speakers.
void PlotViewCCB::ShowPortrait(const Line& line) {
    std::string figure(line.Figure.empty() ? "guide_woman" : line.Figure);
    // Decided before "_cn" is added below, because IsMirrored knows the names without it:
    // "guide_huimie_cn" on the right would be mirrored, "guide_huimie" is not.
    const bool isMirrored = IsMirrored(figure, line.IsOnTheRight);
    if (PublishHelper::IsChinaChannel() &&
        IsOneOf(figure, {"g044_bust", "guide_huimie", "guide_lvbu", "lead_role", "guide_woman"}))
        figure += "_cn";
    AdvancedImage& portrait = line.IsOnTheRight ? *mRightPortrait : *mLeftPortrait;
    portrait.SetSprite(SpriteCollectionManager::GetSprite(figure));
    portrait.GetNode()->SetLocalScale({isMirrored ? -1.0f : 1.0f, 1, 1});
    portrait.SetActive(true);
    mAnimation->Play(line.IsOnTheRight ? "PlotViewCCB_Anm_R" : "PlotViewCCB_Anm_L");
}

void PlotViewCCB::ShowChoice(int32_t plotId) {
    // Static, because the listeners of the buttons keep references to these choices and are called
    // long after this method has returned.
    static const struct Question {
        int32_t Plot;
        Choice Confirm, Cancel;
    } questions[] = {
        {downloadPlot,
         {"download9", true},                     // "While I play"
         {"download10", false, DownloadAllNow}},  // "All at once"
        // "The first", "The second"
        {chapterPlot, {"163883", true, ChooseChapter<0>}, {"163884", true, ChooseChapter<1>}},
        {decorationPlot, {"103658", true}, {"newrank_noNow", false}},      // "Go"; no lesson, so there is none to end
        {speedUpPlot, {"163743", true}, {"163744", false, EndTheLesson}},  // "Show me", "Not now"
        {leaguePlot, {"103658", true}, {"newrank_noNow", false, PutOffTheLeague}},
    };
    // A plot without a row here is a plain line and ends at a tap. To make a plot end in a
    // question, it is enough to add its row.
    const Question* question = std::ranges::find(questions, plotId, &Question::Plot);
    if (question == std::end(questions)) {
        // Wherever he taps, he goes on, also before the second has passed that questions are given.
        for (const Ref<Node>& place : {mAround, mTextPanel}) AddButton(place, {this, &PlotViewCCB::CloseAlert});
        return;
    }

    mNextMark->SetActive(false);
    mChoice->SetActive(true);
    OfferChoice(*mConfirmButton, question->Confirm);
    OfferChoice(*mCancelButton, question->Cancel);
    if (plotId == chapterPlot) Alert()->SetClickBGClose(false);  // he must choose one
    // Replaces the text from the table that ShowLine has set, so ShowChoice must run after
    // ShowLine.
    if (plotId == decorationPlot) {
        mText->SetStyle(TextStyleEnum::KEL_White_Small_);
        mText->SetText(Systems().Player()->OwnPersonalDecoProvider.GetFestivalGuideContent());
    }
    // Stored when the question appears, not when it is answered. A player who closes the game at
    // this point has the mark already.
    if (plotId == downloadPlot) {
        UserDefaultSecured::SetBoolForKey("BeginnerDownloadGuideSection", true);
        UserDefaultSecured::Flush();
    }
}

void PlotViewCCB::OfferChoice(UIButton& button, const Choice& choice) {
    button.SetText(Lang::GetString(choice.Caption));
    button.ReplaceListener({this, [this, &choice] { Choose(choice); }});
}

void PlotViewCCB::Choose(const Choice& choice) {
    // Must come before the other two: CloseAlert leads to OnDestroy, which calls what is still in
    // mGoNext, and Act may close views as well. For "download10" mGoNext is emptied, the lesson
    // ends, the download opens, and no next step follows. For "163883" it is kept, so the story
    // goes on once the chapter has been sent.
    if (!choice.GoesOn) mGoNext = nullptr;
    choice.Act();
    CloseAlert();
}
