#pragma once

namespace Orvane {

// The parts of RegisterFieldKinds.
void RegisterHitClips();
void RegisterMoveClips();
void RegisterFlowClips();
void RegisterShowClips();
void RegisterCameraKinds();
void RegisterBackgroundKinds();

}  // namespace Orvane
