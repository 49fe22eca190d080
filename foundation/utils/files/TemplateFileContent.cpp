/*
 * Reads a text into alternating plain and region sections, lets callers change them, and writes
 * them back with their markers. ReadFile fills Content and remembers where the last region stands;
 * added regions wait in a list of their own until WriteFile puts them after that place. The file
 * also tells encodings by their first bytes and deletes files chosen by name.
 */
#include "foundation/utils/files/TemplateFileContent.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "engine/io/Files.h"
#include "engine/text/Parse.h"

namespace {

const std::string regionMark = "#region ", endMark = "#endregion";

bool Has(std::string_view line, std::string_view part) { return line.find(part) != line.npos; }

// The flag "none" tells WriteFile to put no markers around the content.
FileSection PlainSection() { return {"", "none", ""}; }

// The region that a line begins, if it does.
std::optional<FileSection> RegionBegunBy(std::string_view line) {
    const size_t mark = line.find(regionMark);
    // A marker in a line that is commented out begins no region.
    if (mark == line.npos || Trim(line).starts_with("//")) return std::nullopt;
    // "    #region fields" gives four spaces as the tab and "fields" as the flag.
    return FileSection{std::string(line.substr(0, mark)), std::string(line.substr(mark + regionMark.size())), ""};
}

}  // namespace

void TemplateFileContent::ReadFile(const std::string& filePath, bool ignorIfMacro) {
    // A missing file adds nothing and is no error, unlike one that exists but can't be read.
    if (!Files::Exists(filePath)) return;
    const auto text = Files::Read(filePath);
    if (!text) throw std::runtime_error(filePath + " can't be read");
    FileSection plain = PlainSection();
    std::optional<FileSection> region;  // the one that is being read
    for (std::string_view line : Lines(*text)) {
        if (line.empty()) continue;
        if (region && Has(line, endMark)) {
            AddReadRegion(*region);
            region.reset();
            continue;
        }
        if (!region) {
            // Reached only outside regions, so conditional lines inside a region are kept.
            if (ignorIfMacro && (Has(line, "#if") || Has(line, "#endif"))) continue;
            region = RegionBegunBy(line);
            if (region) {
                // The plain run so far goes in before its region, even when empty, which keeps the
                // order of the file.
                Content.push_back(std::exchange(plain, PlainSection()));
                continue;
            }
        }
        (region ? *region : plain).content += std::string(line) + "\r\n";
    }
    if (region) AddReadRegion(*region);  // it never ended
    Content.push_back(std::move(plain));
}

void TemplateFileContent::AddReadRegion(const FileSection& region) {
    Content.push_back(region);
    // The size after adding is the region's place counted from 1, which leaves 0 to mean that none
    // was read.
    mLastRegion = Content.size();
}

FileSection* TemplateFileContent::GetRegion(const std::string& region) {
    // The first one wins among equal names. The pointer leads into Content and doesn't outlast a
    // ReadFile that adds sections.
    auto found = std::find_if(Content.begin(), Content.end(), [&](auto& each) { return each.flag == region; });
    return found == Content.end() ? nullptr : &*found;
}

bool TemplateFileContent::ContainedOriginally(const std::string& region) const {
    return std::any_of(Content.begin(), Content.end(), [&](auto& each) { return Has(each.flag, region); });
}

void TemplateFileContent::ReplaceRegion(const std::string& region, const std::string& content) {
    // The end marker is written straight after the content, so the new content has to bring its
    // own final line break.
    if (FileSection* section = GetRegion(region)) section->content = content;
}

void TemplateFileContent::AddRegion(const std::string& tab, const std::string& region, const std::string& content) {
    mAddedRegions.push_back({tab, region, content});
}

void TemplateFileContent::WriteFile(const std::string& filePath, bool bOverride) {
    // The added regions keep waiting in this case.
    if (!bOverride && Files::Exists(filePath)) return;
    std::string text;
    auto write = [&](const FileSection& each) {
        if (each.flag == "none")
            text += each.content;
        else
            text += each.tab + regionMark + each.flag + "\r\n" + each.content + each.tab + endMark + "\r\n\r\n";
    };
    for (size_t i = 0; i < Content.size(); ++i) {
        write(Content[i]);
        if (i + 1 == mLastRegion)
            for (const FileSection& each : std::exchange(mAddedRegions, {})) write(each);
    }
    if (!Files::Write(filePath, text)) throw std::runtime_error(filePath + " can't be written");
}

FileEncoding::Encoding FileEncoding::GetType(std::string_view firstBytes) {
    if (firstBytes.starts_with("\xEF\xBB\xBF")) return Encoding::Utf8;
    if (firstBytes.starts_with("\xFE\xFF")) return Encoding::Utf16BigEndian;
    if (firstBytes.starts_with("\xFF\xFE")) return Encoding::Utf16LittleEndian;
    return Encoding::Default;
}

void FileDelete::DeleteFilesFromDirectory(const std::string& directory, const std::string& endwith,
                                          const std::vector<std::string>& notDelete,
                                          const std::vector<std::string>& toDelete) {
    auto names = [](const std::vector<std::string>& list, const std::string& name) {
        return std::find(list.begin(), list.end(), name) != list.end();
    };
    for (const Files::Found& file : Files::FilesIn(directory, /*withSubfolders=*/true)) {
        if (!file.path.ends_with(endwith)) continue;
        std::string name = file.path.substr(file.path.rfind('/') + 1);
        // Cuts at the last dot only: "a/b/View.cs.meta" is compared as "View.cs".
        name = name.substr(0, name.rfind('.'));
        // A name in both lists is deleted, since toDelete counts on its own. With both lists empty
        // nothing is.
        if ((!notDelete.empty() && !names(notDelete, name)) || names(toDelete, name)) Files::Remove(file.path);
    }
}
