#pragma once
// The log, for developers.

#include <deque>
#include <optional>

#include "engine/core/LogListener.h"
#include "ui/tools/RenderWindow.h"

// The messages of the whole program since the tools' menu was made: the last 20,000 of them.
class LogWindow : public RenderWindow {
public:
    static constexpr size_t MAX_LOG_COUNT = 20000;

    static void Listen();                                                                // from the first call on
    static void ListenLog(std::string condition, std::string stackTrace, LogKind type);  // on any thread
    static std::string logFolder();

    void ShowKind(LogKind kind, bool show);
    void DrawLines();

protected:
    void OnRender() override;

private:
    // A line of a message, which stays where it is until it is dropped.
    struct Row {
        uint64_t message;
        LogKind type;
        std::string_view text;
    };

    void TakeNews();
    void AddRows(uint64_t message);
    void Clear();
    static void Save();

    bool mIsKindShown[5] = {true, true, true, true, true};  // by kind
    std::deque<Row> mRows;
    uint64_t mNext = 0;  // the first message that has no rows yet
};

// Shows the game's own messages while its switch is on, in pages, with the stack of the selected message.
class DebugConsoleWindow : public RenderWindow {
public:
    static constexpr int32_t MAX_ITEM_PERPAGE_COUNT = 600, MAX_LOG_COUNT = 20000;

protected:
    void OnInitialized() override;
    void OnRender() override;

private:
    struct Line {
        LogKind kind;
        std::string text, stack;
    };

    void SwitchLog();
    void TakeNews();
    void Clear();
    bool IsShown(LogKind kind) const;
    void DrawButtons();
    void DrawPage();
    void DrawPager();
    void ChooseTypedLine();
    int32_t Count() const { return static_cast<int32_t>(mLines.size()); }

    float mLogAreaHeight = 100, mStackAreaHeight = 100;
    std::optional<Log::Listener> mHears;  // while it is on
    std::vector<Line> mNews;              // not yet in mLines, as drawing may log, too
    std::deque<Line> mLines;
    int32_t mChosenLine = -1, mPage = 1, mPageCount = 1;  // pages count from 1
    std::string mTypedLine;
    float mScrollBy = 0;  // at the next drawing
    bool mShowsWarnings = false, mShowsErrors = true, mShowsPlain = true, mIsPaused = false, mGoesToEnd = true;
};
