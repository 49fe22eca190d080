/*
 * Turns the text of version files and file lists into structures and back. Both readers cut the
 * text into lines up to the first empty one, and each line at its commas. VersionConfig takes the
 * lines as keys with values, in any order; FileListInfo takes each as a file and checks its name
 * with StaysBelowRoot before keeping it. Lines with too few values throw, which
 * VersionConfig::Read turns into its error text.
 */
#include "assets/patch/PatchFiles.h"

#include <algorithm>
#include <stdexcept>

#include "engine/io/Files.h"
#include "engine/text/Parse.h"

namespace {

// The lines before the first empty one, which ends such a list.
std::vector<std::string_view> LinesOf(std::string_view text) {
    // These are views and own nothing, so the text must outlive them.
    std::vector<std::string_view> lines = Lines(text);
    // Without an empty line, find returns the end and nothing is erased.
    lines.erase(std::find(lines.begin(), lines.end(), std::string_view()), lines.end());
    return lines;
}

std::vector<std::string_view> PiecesOf(std::string_view line, size_t minCount) {
    std::vector<std::string_view> pieces = Split(line, ',');
    if (pieces.size() < minCount)
        throw std::invalid_argument("a patch file's line lacks a value: " + std::string(line));
    return pieces;
}

// False, and 0, if it is no number.
bool ReadNumber(std::string_view text, int32_t& number) {
    const std::optional<int32_t> read = ParseNumber<int32_t>(text);
    // A failed read overwrites the old number, too.
    number = read.value_or(0);
    return read.has_value();
}

std::string WithSlashes(std::string name) {
    for (char& c : name)
        if (c == '\\') c = '/';
    return name;
}

}  // namespace

bool StaysBelowRoot(std::string_view name) {
    if (name.empty() || name.starts_with('/') || name.find(':') != name.npos) return false;
    // Each ".." is refused, even in "a/../b", which would end up below the root. A name such as
    // "..a" passes, as only whole parts are compared.
    for (std::string_view part : Split(name, '/'))
        if (part == "..") return false;
    return true;
}

std::optional<std::string> VersionConfig::Read(const std::string& filePath) {
    std::optional<std::string> text = Files::Read(filePath);
    if (!text) return filePath + " can't be read";
    try {
        // The members are copies, so they may outlive the local text.
        return ReadText(*text);
    } catch (const std::exception& error) {
        return error.what();
    }
}

std::optional<std::string> VersionConfig::ReadText(std::string_view text) {
    for (std::string_view line : LinesOf(text)) {
        // Further values are ignored: "patch_url, a,b" gives "a". Unknown keys are skipped without
        // an error.
        const std::vector<std::string_view> pieces = PiecesOf(line, 2);
        const std::string_view key = Trim(pieces[0]), value = Trim(pieces[1]);
        // Stops at the first bad number; lines before it have already changed the members.
        if (key == "appversion" && !ReadNumber(value, m_AppVersion)) return "AppVersion can't be read";
        if (key == "resversion" && !ReadNumber(value, m_ResVersion)) return "ResVersion can't be read";
        if (key == "serverconfig_url") m_ServerConfigUrl = value;
        if (key == "patch_url") m_PatchUrl = value;
        if (key == "appdownload_url") m_AppDownloadUrl = value;
        if (key == "isfirstconfigfile") m_IsFirstConfigFile = value;
    }
    return {};
}

std::optional<std::string> VersionConfig::Write(const std::string& filePath) const {
    std::string text = "appversion," + std::to_string(m_AppVersion) + "\nresversion," + std::to_string(m_ResVersion) +
                       "\nserverconfig_url," + m_ServerConfigUrl + "\npatch_url," + m_PatchUrl + "\nappdownload_url," +
                       m_AppDownloadUrl + "\nisfirstconfigfile," + m_IsFirstConfigFile + "\n";
    if (Files::Write(filePath, text)) return {};
    return filePath + " can't be written";
}

void FileListInfo::ReadFileList(std::string_view text) {
    mFiles.Clear();
    for (std::string_view line : LinesOf(text)) {
        std::vector<std::string_view> pieces = PiecesOf(line, 3);
        const std::string name = WithSlashes(std::string(pieces[0]));  // one form, as lists are compared by name
        std::optional<int64_t> size = ParseNumber<int64_t>(pieces[2]);
        if (!size || *size < 0) throw std::invalid_argument("the size of " + name + " is no number");
        // Has to come after WithSlashes. The check splits only at '/', so "..\a" would pass as a
        // single part if its backslash were still there.
        if (!StaysBelowRoot(name)) throw std::invalid_argument("a patch may not write to " + name);
        if (!mFiles.Has(name)) mFiles.Set(name, {name, std::string(pieces[1]), *size});
    }
}

std::string FileListInfo::WriteFileList() const {
    std::string text;
    // Slashes are converted again here because GetFileList lets callers put in names that
    // ReadFileList never saw.
    for (const auto& [name, info] : mFiles)  // callers add entries, too
        text += WithSlashes(info.m_FileName) + "," + info.m_FileMd5 + "," + std::to_string(info.m_FileSize) + "\n";
    return text;
}
