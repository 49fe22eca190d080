#include "progression/quests/views/ChapterTaskAniView.h"

#include "app/audio/AudioSystem.h"
#include "app/platform/PublishHelper.h"
#include "config/types/GuideTarget.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/ui/UITweenHelper.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/QuestParts.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"

namespace {

std::string Slanted(const std::string& text) { return "<i>" + text + "</i>"; }

// One picture has a version for China. No chapter shows it now.
std::string PictureOfChapter(std::string_view file) {
    std::string name(file.substr(0, file.find(".jpg")));
    return name == "chapter_task_ani_bg_new1" && PublishHelper::IsChinaChannel() ? name + "_cn" : name;
}

}  // namespace

void ChapterTaskAniView::Open() {
    if (!Quests().ChapterQuestController.IsChapterOpen()) return;
    const auto view = UIManager::CreateView<ChapterTaskAniView>(ViewLayer::Tips, /*isFullScreen=*/true);
    view->ShowChapter();
    // No stack of windows keeps this view. The callback does, and closes it at the latest when the quest system ends.
    Disposable([view] { view->Close(); }).AddTo(Quests().Disposables());
}

void ChapterTaskAniView::OnBind(Binder& node) {
    node("mSprBG", mPicture);
    node("mBtnFullScreen", &ChapterTaskAniView::CloseAndGoOn);
    node("mNodeTitle/mLblChapterNum", mNumber);
    node("mNodeTitle/mLblChapterName", mName);
    node("mNodeTitle/descNode/descLabel{0}", mLines, 3);
    node("mLblTips", mTapToContinue, &ChapterTaskAniView::CloseAndGoOn);
}

void ChapterTaskAniView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mTapToContinue, {Idientify_Index_Enum::Chaptertaskaniview_10301040});
}

void ChapterTaskAniView::ShowChapter() {
    constexpr double secondsShown = 9;  // but the first chapter waits for his tap
    const ChapterQuestController& chapter = Quests().ChapterQuestController;
    const ChapterQuestBaseConfigLine& row = *chapter.CurrentChapterConfig;
    mNumber->SetText(Slanted(chapter.Title()));
    mName->SetText(Slanted(Lang::GetString(row.Name)));
    const std::vector<std::string_view> lines = Split(row.Introduction, ';');
    for (size_t i = 0; i < std::min(lines.size(), mLines.size()); ++i)
        mLines[i]->SetText(Slanted(Lang::GetString(lines[i])));
    mPicture->SetHotImageId(PictureOfChapter(row.Bg_Pic));
    if (chapter.GetCurrentDisplayID() != 1)
        Timer::After(secondsShown, {this, &ChapterTaskAniView::FadeOut}).AddTo(Disposables());
    UserDefaultSecured::SetIntForKeyWithUserId(chapter.IntroKey(), 1);
    UserDefaultSecured::Flush();
    Systems().Audio()->PlayUIAudio("chapter_new");
}

// The page still catches taps while it fades out, so that a late tap doesn't hit what is below.
void ChapterTaskAniView::FadeOut() {
    constexpr float seconds = 0.7f;
    UITweenHelper::CustomFaded(Root(), /*changeInteractable=*/false, seconds, 1, 0)
        ->OnComplete({this, &ChapterTaskAniView::CloseAndGoOn});
}

void ChapterTaskAniView::CloseAndGoOn() {
    Close();
    Ptr<GuideSystem> guide = Systems().Guide();
    // That lesson has shown this page, and goes on by itself. The chapter's own would break it off.
    if (guide->IsInGuideProcess(Section_Index_Enum::Section_Beginner_Show)) return;
    if (const auto row = Quests().ChapterQuestController.CurrentChapterConfig; row && row->Guide_Id > 0)
        guide->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Chapter_Task, row->Guide_Id);
}
