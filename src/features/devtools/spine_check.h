#pragma once

namespace Orvane {

/// Logs the heroes whose folder for windows still has the name from before costumes had numbers. Changes nothing.
void MergeSpineResFunc();

}  // namespace Orvane
