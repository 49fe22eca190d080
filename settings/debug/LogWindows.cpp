/*
 * Gathers log messages and draws them in two windows that work apart from each other. For
 * LogWindow, ListenLog queues messages from any thread behind a mutex; on drawing, TakeNews moves
 * them into one history shared by the windows of that type, from which each window builds its own
 * rows. Messages have running numbers that are not used again, so a window can tell by number
 * alone which rows are outdated, even after another one cleared the history. DebugConsoleWindow
 * has its own listener and lines, and takes in new lines at the start of a frame, before it draws.
 */
#include "settings/debug/LogWindows.h"

#include <imgui/imgui.h>

#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>

#include "assets/bundles/AssetBundleDiagnostics.h"
#include "engine/core/Slot.h"
#include "engine/io/Files.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "engine/ui/ToolGui.h"
#include "settings/debug/DebugTools.h"

// ---- all messages ----

namespace {

struct LogMessage {
    LogKind type;
    std::string condition, stackTrace;
};

struct Kind {
    const char *name, *title;
    uint32_t color;
};
// Indexed by the value of LogKind, so the order has to match that enum, as it does for
// mIsKindShown.
constexpr Kind kinds[] = {{"Error", "<color=#ff0000>错误</color>", 0xff0000ff},       // "Error"
                          {"Assert", "<color=#00ffff>断言</color>", 0x00ffffff},      // "Assertion"
                          {"Warning", "<color=#ffff00>警告</color>", 0xffff00ff},     // "Warning"
                          {"Log", "日志", 0xffffffff},                                // "Log"
                          {"Exception", "<color=#ff00ff>异常</color>", 0xff00ffff}};  // "Exception"
const Kind& KindOf(LogKind kind) { return kinds[static_cast<int>(kind)]; }

// A message's place in the deque is its number minus first: with first at 300, message 305 is
// all[5]. Whoever drops messages from the front must raise first by as many, or rows would be
// matched with the wrong messages.
struct Messages {
    std::optional<Log::Listener> hears;
    std::deque<LogMessage> all;
    uint64_t first = 0;  // the number of the oldest that is kept
};
Slot<Messages> messages;

// What has come since the window looked last. Any thread may write here.
std::mutex writingNews;
std::vector<LogMessage> newMessages;

// Calls once for each line, without its newline. An empty text gives one empty line, and a text
// that ends in a newline gives an empty last one. The views point into the caller's text.
void ForEachLine(std::string_view text, const std::function<void(std::string_view)>& call) {
    size_t end = text.find('\n');
    while (end != text.npos) {
        call(text.substr(0, end));
        text.remove_prefix(end + 1);
        end = text.find('\n');
    }
    call(text);
}

}  // namespace

void LogWindow::Listen() {
    if (messages->hears) return;
    messages->hears.emplace([](LogKind kind, std::string_view text) {
        ListenLog(std::string(text), kind == LogKind::Log ? "" : Log::StackTrace(), kind);
    });
}

void LogWindow::ListenLog(std::string condition, std::string stackTrace, LogKind type) {
    const std::lock_guard lock(writingNews);
    // Bounds the queue while no window is drawn. At 40,000 the oldest 20,000 go in one step, so
    // the costly shift of the vector is rare, and those that stay are as many as TakeNews would
    // keep.
    if (newMessages.size() >= 2 * MAX_LOG_COUNT)
        newMessages.erase(newMessages.begin(), newMessages.begin() + MAX_LOG_COUNT);
    newMessages.push_back({type, std::move(condition), std::move(stackTrace)});
}

void LogWindow::TakeNews() {
    std::vector<LogMessage> news;
    {
        // The lock is held just for the swap, so threads that log don't wait while rows are built.
        const std::lock_guard lock(writingNews);
        news.swap(newMessages);
    }
    // Adding at the back of a deque and dropping at its front leave the other elements in place.
    // The views in the rows rely on that; a growing vector would move short texts away from under
    // them.
    for (LogMessage& message : news) messages->all.push_back(std::move(message));
    // Rows of dropped messages view freed text, so they go, too, before anything is drawn; just
    // their numbers are compared.
    while (messages->all.size() > MAX_LOG_COUNT) {
        messages->all.pop_front();
        ++messages->first;
    }
    while (!mRows.empty() && mRows.front().message < messages->first) mRows.pop_front();
    const uint64_t end = messages->first + messages->all.size();
    // Starts at the oldest kept message if mNext is older than that, as after ShowKind has set it
    // to 0.
    for (uint64_t number = std::max(mNext, messages->first); number < end; ++number) AddRows(number);
    mNext = end;
}

void LogWindow::AddRows(uint64_t number) {
    const LogMessage& message = messages->all[number - messages->first];
    if (!mIsKindShown[static_cast<int>(message.type)]) return;
    // One row per line keeps the rows equally high, which the clipper in DrawLines counts on.
    ForEachLine(message.condition, [&](std::string_view line) { mRows.push_back({number, message.type, line}); });
}

void LogWindow::ShowKind(LogKind kind, bool show) {
    mIsKindShown[static_cast<int>(kind)] = show;
    mRows.clear();
    mNext = 0;
}

void LogWindow::Clear() {
    // Takes the queue first, so that waiting messages go as well and mNext ends up equal to the
    // new first: with messages 5 to 7 kept, both become 8.
    TakeNews();
    messages->first += messages->all.size();
    messages->all.clear();
    mRows.clear();
}

void LogWindow::DrawLines() {
    TakeNews();
    ImGuiListClipper clipper;
    clipper.Begin(static_cast<int>(mRows.size()), ImGui::GetTextLineHeightWithSpacing());
    while (clipper.Step())
        for (int i = clipper.DisplayStart; i < clipper.DisplayEnd; ++i) {
            const Row& row = mRows[static_cast<size_t>(i)];
            const Color color = Color::FromHex(KindOf(row.type).color);
            ImGui::PushStyleColor(ImGuiCol_Text, {color.r, color.g, color.b, 1});
            ImGui::TextUnformatted(row.text.data(), row.text.data() + row.text.size());
            ImGui::PopStyleColor();
        }
}

void LogWindow::OnRender() {
    RenderWindow::OnRender();
    for (const LogKind kind : {LogKind::Error, LogKind::Assert, LogKind::Warning, LogKind::Log, LogKind::Exception}) {
        bool isShown = mIsKindShown[static_cast<int>(kind)];
        const std::string title = KindOf(kind).title;
        if (ImGui::Checkbox(ToolGui::WithoutColors(title).c_str(), &isShown)) ShowKind(kind, isShown);
        ImGui::SameLine();
    }
    ImGui::NewLine();
    constexpr float buttonsHeight = 30;
    ImGui::BeginChild("lines", {0, -buttonsHeight}, false, ImGuiWindowFlags_HorizontalScrollbar);
    DrawLines();
    ImGui::EndChild();
    if (ToolGui::Button("<color=#ff0000>清空</color>"))                         // "Clear"
        MessageBox::Show({this, &LogWindow::Clear}, nullptr, "是否清除日志?");  // "Clear the log?"
    ImGui::SameLine();
    if (ToolGui::Button("<color=#00ff00>保存</color>")) Save();  // "Save"
    ImGui::SameLine();
    if (ToolGui::Button("<color=#ffff00>打开文件夹</color>")) OpenLocal(logFolder());  // "Open the folder"
    ImGui::SameLine();
    if (ToolGui::Button("<color=#ff00ff>关闭</color>")) Hide();  // "Close"
}

std::string LogWindow::logFolder() {
    const std::string folder = Files::DataFolder() + "/data/log/";
    std::filesystem::create_directories(folder);
    return folder;
}

// Writes the whole history, hidden kinds included. The file's name is exact to the second, so a
// second save within the same second is appended to the same file.
void LogWindow::Save() {
    const std::string time = DateTime::LocalNow().Text("yyyy.MM.dd.HH.mm.ss");
    std::ofstream file(logFolder() + time + ".log", std::ios::app);
    for (const LogMessage& message : messages->all) {
        file << message.condition << '\n';
        ForEachLine(message.stackTrace, [&](std::string_view line) { file << '\t' << line << '\n'; });
    }
    // Closing writes out what is still buffered, so the check after it also catches a failure at
    // that point.
    file.close();
    if (!file) return Log::Error("the log can't be saved in {0}", logFolder());
    MessageBox::Show("<color=#00ff00>保存[<color=#ff0000>{0}.log</color>]完毕</color>", time);  // "{0}.log is saved"
}

// ---- the console ----

void DebugConsoleWindow::OnInitialized() {
    mLogAreaHeight = std::nearbyint(Place().height * 0.6f);
    mStackAreaHeight = std::nearbyint(Place().height * 0.2f);
}

void DebugConsoleWindow::SwitchLog() {
    TTrace::SetEnabled(!mHears);  // the loader's lines are only written for this window
    if (mHears) return mHears.reset();
    // The switch is pressed on the thread that draws, and messages from other threads are skipped,
    // so mNews needs no lock. While paused, messages are dropped, not held back.
    mHears.emplace([this, game = std::this_thread::get_id()](LogKind kind, std::string_view text) {
        if (std::this_thread::get_id() != game || mIsPaused) return;
        mNews.push_back({kind, std::string(KindOf(kind).name) + ":" + std::string(text), Log::StackTrace()});
    });
}

void DebugConsoleWindow::TakeNews() {
    if (mNews.empty()) return;
    std::vector<Line> news;
    news.swap(mNews);
    for (Line& line : news) mLines.push_back(std::move(line));
    while (Count() > MAX_LOG_COUNT) {  // a page goes, so that the others stay whole
        mLines.erase(mLines.begin(), mLines.begin() + MAX_ITEM_PERPAGE_COUNT);
        mChosenLine = std::max(mChosenLine - MAX_ITEM_PERPAGE_COUNT, -1);
        mPage = std::max(mPage - 1, 1);
    }
    // Rounds up: 600 lines make 1 page, 601 make 2.
    mPageCount = (Count() + MAX_ITEM_PERPAGE_COUNT - 1) / MAX_ITEM_PERPAGE_COUNT;
    if (mPage == mPageCount) mGoesToEnd = true;
}

void DebugConsoleWindow::Clear() {
    mLines.clear();
    mChosenLine = -1;
    mTypedLine.clear();
    mPage = mPageCount = 1;
}

bool DebugConsoleWindow::IsShown(LogKind kind) const {
    switch (kind) {
        case LogKind::Error: return mShowsErrors;
        case LogKind::Warning: return mShowsWarnings;
        case LogKind::Log: return mShowsPlain;
        // Kinds without a switch, such as assertions and exceptions, are shown in any case.
        default: return true;
    }
}

void DebugConsoleWindow::DrawPage() {
    const int32_t end = std::min(mPage * MAX_ITEM_PERPAGE_COUNT, Count());
    for (int32_t i = (mPage - 1) * MAX_ITEM_PERPAGE_COUNT; i < end; ++i) {
        const Line& line = mLines[static_cast<size_t>(i)];
        if (IsShown(line.kind)) ImGui::TextUnformatted((std::to_string(i) + ":" + line.text).c_str());
    }
    if (mGoesToEnd) ImGui::SetScrollHereY(1);
    mGoesToEnd = false;
    if (mScrollBy != 0) ImGui::SetScrollY(ImGui::GetScrollY() + mScrollBy);
    mScrollBy = 0;
}

// Leaves mChosenLine at -1 or at a valid index, as OnRender reads mLines with it. An empty field
// picks the newest line; text that is no number or is out of range keeps the former choice.
void DebugConsoleWindow::ChooseTypedLine() {
    if (mLines.empty())
        mChosenLine = -1;
    else if (mTypedLine.empty())
        mChosenLine = Count() - 1;
    else if (const auto number = ParseNumber<int32_t>(mTypedLine); number && *number >= 0 && *number < Count())
        mChosenLine = *number;
}

void DebugConsoleWindow::DrawButtons() {
    // "Switch the log on or off"
    if (ToolGui::Button(Format("开关真机LOG 当前值:{0}", mHears.has_value()), {-1, 0})) SwitchLog();
    ImGui::Dummy({0, 30});
    if (ToolGui::Button("清理")) Clear();  // "Clear"
    ImGui::SameLine();
    if (ToolGui::Button("暂停")) mIsPaused = !mIsPaused;  // "Pause"
    ImGui::SameLine();
    if (ToolGui::Button("关闭")) ToggleVisible();  // "Close"
    for (const auto& [name, isOn] :
         {std::pair("Error", &mShowsErrors), std::pair("Log", &mShowsPlain), std::pair("Warning", &mShowsWarnings)}) {
        if (ToolGui::Button(name)) *isOn = !*isOn;
        ImGui::SameLine();
    }
    ImGui::NewLine();
}

void DebugConsoleWindow::DrawPager() {
    ToolGui::Label("行号");  // "Line"
    ImGui::SameLine();
    ToolGui::Field("line", mTypedLine, {100, 0});
    ImGui::SameLine();
    if (ToolGui::Button("确定")) ChooseTypedLine();  // "OK"
    if (mPage > 1) {
        if (ToolGui::Button("上一页")) --mPage;  // "Previous page"
        ImGui::SameLine();
    }
    ToolGui::Label(Format("{0}/{1}", mPage, mPageCount));
    if (mPage < mPageCount) {
        ImGui::SameLine();
        if (ToolGui::Button("下一页")) ++mPage;  // "Next page"
    }
}

// Without the top row of the other windows: its own buttons close it.
void DebugConsoleWindow::OnRender() {
    // Comes first, so that mLines doesn't grow during the drawing: what the drawing itself logs
    // waits in mNews for the next frame.
    TakeNews();
    DrawButtons();
    ImGui::BeginChild("page", {0, mLogAreaHeight}, true, ImGuiWindowFlags_HorizontalScrollbar);
    DrawPage();
    ImGui::EndChild();
    DrawPager();
    ImGui::BeginChild("stack", {0, mStackAreaHeight}, true);
    if (mChosenLine >= 0) ImGui::TextUnformatted(mLines[static_cast<size_t>(mChosenLine)].stack.c_str());
    ImGui::EndChild();
    // The page is already drawn by now, so the step takes effect in the next frame.
    if (ToolGui::Button("向上", {0, 30})) mScrollBy = -60;  // "Up"
    ImGui::SameLine();
    if (ToolGui::Button("向下", {0, 30})) mScrollBy = 60;  // "Down"
}
