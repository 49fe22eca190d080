/*
 * Turns typed lines into calls of marked functions and draws the console where they are typed. A
 * TestUnit enters a global list when it is constructed; OnLoaded registers the marked functions in
 * a TestAssembly, keyed by command word, and takes a sorted copy for the buttons. A typed line is
 * split into words: the first picks the command, the rest reach the function as TestCmdArgs. The
 * window also writes the address of the next connection into the shared game server info. OnLoaded
 * has to run first, since ExcuteInput uses the assembly without a check.
 */
#include "settings/debug/TestSystem.h"

#include <imgui/imgui.h>

#include "engine/core/Log.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "engine/ui/ToolGui.h"
#include "login/GameServerInfo.h"
#include "net/NetConfig.h"
#include "net/NetSystem.h"

// ---- arguments ----

namespace {

// A word that doesn't parse takes the default instead of being dropped, so positions still match
// the arguments: "3 x 5" with the default 0 gives 3, 0, 5.
template <class T>
std::vector<T> NumbersOr(const std::vector<std::string>& words, T defaultValue) {
    std::vector<T> numbers;
    for (const std::string& word : words) numbers.push_back(ParseNumber<T>(word).value_or(defaultValue));
    return numbers;
}

}  // namespace

int32_t TestCmdArgs::GetInt(int32_t index, int32_t defaultValue) const {
    return ParseNumber<int32_t>(GetString(index, "")).value_or(defaultValue);
}

float TestCmdArgs::GetFloat(int32_t index, float defaultValue) const {
    return ParseNumber<float>(GetString(index, "")).value_or(defaultValue);
}

std::string TestCmdArgs::GetString(int32_t index, const std::string& defaultValue) const {
    // The sign is tested before the cast, which would turn -1 into a huge index. std::ssize is
    // signed, so the comparison itself converts nothing to unsigned.
    return index >= 0 && index < std::ssize(mArgs) ? mArgs[static_cast<size_t>(index)] : defaultValue;
}

std::vector<int32_t> TestCmdArgs::GetToIntArray(int32_t defaultValue) const { return NumbersOr(mArgs, defaultValue); }
std::vector<float> TestCmdArgs::GetToFloatArray(float defaultValue) const { return NumbersOr(mArgs, defaultValue); }

// ---- commands ----

// Filled before the program begins, so it is no slot, which a shutdown would empty.
std::vector<const TestUnit*>& TestUnit::All() {
    // Made at the first call, so units in other source files can register in whatever order those
    // files are initialized. It is complete before the first static unit is, hence destroyed after
    // it, and the unit's destructor can still erase from it.
    static std::vector<const TestUnit*> all;
    return all;
}

TestUnit::TestUnit(const char* name, Function function, std::vector<TestUnitAttribute> markers)
    : Name(name), Run(function), Markers(std::move(markers)) {
    All().push_back(this);
}

// Without this, a later RegisterTestAttributes would follow a dangling pointer. Commands
// registered before keep their own copy of the function and stay.
TestUnit::~TestUnit() { std::erase(All(), this); }

void TestAssembly::RegisterTestAttributes() {
    for (const TestUnit* command : TestUnit::All())
        for (TestUnitAttribute unit : command->Markers) {
            if (unit.Cmd.empty()) {
                Log::Error("{0} needs the name of a command", command->Name);
                continue;
            }
            // The loop works on a copy, as Markers is const. A function with two markers becomes
            // two commands that run the same code.
            unit.Callback = command->Run;
            AddUnit(unit);
        }
}

void TestAssembly::AddUnit(const std::string& cmd, const Callback<TestCmdArgs>& callback) {
    TestUnitAttribute unit(cmd, "");
    unit.Callback = callback;
    AddUnit(unit);
}

void TestAssembly::AddUnit(const TestUnitAttribute& unit) {
    // Must be asked before Set, after which the word is there in any case.
    if (HasUnit(unit)) Log::Error("The command '{0}' is defined twice: the last one counts", unit.Cmd);
    mTestUnits.Set(unit.Cmd, unit);
}

std::string TestAssembly::GetNote(const std::string& cmd) const {
    const TestUnitAttribute* unit = mTestUnits.Find(cmd);
    return unit ? NoteFormat(cmd, unit->Note) : "";
}

std::string TestAssembly::GetAllNotes() const {
    std::string notes;
    for (const auto& [cmd, unit] : mTestUnits) notes += NoteFormat(cmd, unit.Note) + "\n";
    return notes;
}

std::string TestAssembly::NoteFormat(const std::string& cmd, const std::string& note) {
    return Format("{0}\t|\t{1}", cmd, note);
}

// True means that the command was found and returned, not that it achieved anything. What it
// throws passes through to the caller.
bool TestAssembly::Excute(const std::string& cmd, std::vector<std::string> args) const {
    const TestUnitAttribute* unit = mTestUnits.Find(cmd);
    if (!unit) return false;
    const Callback<TestCmdArgs> run = unit->Callback;  // it may remove itself
    run(TestCmdArgs(std::move(args)));
    return true;
}

// The list is a copy: units added or removed later don't change the buttons of a TestSystem that
// is already loaded.
std::vector<TestUnitAttribute> TestAssembly::ToTestList() const {
    std::vector<TestUnitAttribute> units = mTestUnits.Values();
    SortByKey(units, [](const TestUnitAttribute& unit) { return unit.Weight; });
    return units;
}

// ---- the console ----

void TestSystem::OnLoaded() {
    mTestAssembly = Make<TestAssembly>();
    mTestAssembly->RegisterTestAttributes();
    mCommands = mTestAssembly->ToTestList();
}

// Runs of spaces count as one, so "gold  5 " gives "gold" and "5"; there is no quoting, so an
// argument can't hold a space. An unknown command leaves the typed text in place to be corrected.
void TestSystem::ExcuteInput(const std::string& input) {
    std::vector<std::string> words;
    for (std::string_view word : Split(Trim(input), ' '))
        if (!word.empty()) words.emplace_back(word);
    if (words.empty()) return;
    // Copied, as the next line erases the element it comes from.
    const std::string cmd = words.front();
    words.erase(words.begin());
    if (!mTestAssembly->Excute(cmd, std::move(words))) {
        mOutput += Format("'{0}' 命令不存在！\n", cmd);  // "There is no command..."
        return;
    }
    mOutput += Format("'{0}' 执行成功！\n", input);  // "... is done."
    // The window passes mCommandInput itself by reference, so input has to be used up before the
    // clear below empties it.
    mPreviousCommand = input;
    mCommandInput.clear();
}

void TestSystem::DrawTeseWindow() {
    constexpr Vector2 button{50, 0};
    // 2 * (50 + 8) = 116, given to the field as a negative width, which in ImGui leaves that much
    // room at the right.
    constexpr float buttons = 2 * (button.x + 8);  // with the gaps before them
    DrawConnection();
    DrawCommands();
    DrawOutput();
    // Focus on the command or output child counts too. The false switches off key repeat, so a
    // held Enter runs the command once.
    const bool isReturn = ImGui::IsWindowFocused(ImGuiFocusedFlags_ChildWindows) &&
                          ImGui::IsKeyPressed(ImGui::GetKeyIndex(ImGuiKey_Enter), false);
    ToolGui::Field("input", mCommandInput, {-buttons, 0});
    ImGui::SameLine();
    const bool isEntered = ToolGui::Button("Enter", button);
    ImGui::SameLine();
    if (ToolGui::Button("Prev", button)) mCommandInput = mPreviousCommand;
    if (isReturn || isEntered) ExcuteInput(mCommandInput);  // last, as a command may throw
}

// To which game server the next connection goes: the configured one, unless another is typed here.
void TestSystem::DrawConnection() {
    const auto& configured = NetConfig::Instance().Server;
    const Ptr<GameServerInfo> server = NetSystem::GameServer();
    ImGui::Checkbox("是否自定义连接", &mHasTypedServer);  // "Another connection"
    if (!server) return;
    if (!mHasTypedServer) {
        // Written in each frame while the box is unticked, so unticking it brings the configured
        // address back.
        server->Ip = configured.SERVER_IP;
        server->Pub_ip = configured.SERVER_IP;
        server->Port = configured.SERVER_PORT;
        return;
    }
    ImGui::SameLine();
    ToolGui::Field("ip", server->Ip, {180, 0});  // if nothing answers there, Pub_ip is tried
    ImGui::SameLine();
    ToolGui::Field("port", mPort, {80, 0});
    // The port is kept as text, so a half-typed one is no error: whatever gives 0 means the
    // configured port. As mPort begins as "8090", ticking the box already switches to that port.
    const int32_t typed = NumberOrZero(mPort);
    server->Port = typed == 0 ? configured.SERVER_PORT : typed;
}

void TestSystem::DrawCommands() {
    // One row of buttons, plus room for the scrollbar beneath them.
    const float height = ImGui::GetFrameHeight() + ImGui::GetStyle().ScrollbarSize;
    ImGui::BeginChild("commands", {0, height}, false, ImGuiWindowFlags_HorizontalScrollbar);
    for (const TestUnitAttribute& unit : mCommands) {
        // Only fills the input; the space lets arguments be typed straight on. Nothing runs until
        // Enter.
        if (ToolGui::Button(unit.Cmd, {75, 0})) mCommandInput = unit.Cmd + " ";
        ImGui::SameLine();
    }
    ImGui::EndChild();
}

void TestSystem::DrawOutput() {
    ImGui::BeginChild("output", {0, -ImGui::GetFrameHeightWithSpacing()}, true);
    // Asked before the text is drawn, to learn whether the reader was at the end. Only then does
    // the view follow new output; one who has scrolled up stays where he is.
    const bool isAtEnd = ImGui::GetScrollY() >= ImGui::GetScrollMaxY();
    ToolGui::Label(mOutput);
    if (isAtEnd) ImGui::SetScrollHereY(1);
    ImGui::EndChild();
}
