#pragma once

#include <string>
#include <vector>

#include "assets/version_file.h"

namespace Orvane {

/// What must be downloaded so that the device can go from one set to another. Files that an earlier, unfinished update has
/// brought are checked again; those that aren't wanted as they are go.
std::vector<std::string> MissingBundles(const VersionFile& here, const VersionFile& wanted);

/// To be told of what has come, so that the next start can trust those files whose hash it can't compute.
void NoteStagedBundles(const VersionFile& wanted, const std::vector<std::string>& keys);

/// Makes the staged files, all there and checked, the device's own. Whatever stops it, the device has the old set or, once
/// FinishInstall has run, the new one. False when something can't be written.
bool InstallBundles(const VersionFile& version);
/// Goes on with an installation that was cut off. For every start, before anybody reads a bundle.
bool FinishInstall();

/// Back to what came with the installed client; the next update brings the rest again.
void DiscardDownloadedBundles();

}  // namespace Orvane
