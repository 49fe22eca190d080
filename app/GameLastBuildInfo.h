#pragma once
// The sources that this program was built from. tools/build-info.sh writes the values with each build.
// Only reports for developers name them.

namespace GameLastBuildInfo {

// Revisions are decimal numbers that grow; "0" in a build from sources without a history.
extern const char* const MainRevision;
extern const char* const RelativeUrl;             // the branch
extern const char* const LastChangedDate;         // 2026-01-31T23:59:59.000000Z
extern const char* const UiDatabaseRevision;      // of content/ui alone
extern const char* const EditorDatabaseRevision;  // of content/scene and content/tables

}  // namespace GameLastBuildInfo
