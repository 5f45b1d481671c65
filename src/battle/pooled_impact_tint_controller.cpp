/*
 * Each member passes its own name to Unwritten and does nothing else. Those with a result hold no
 * return statement, so control must not come back from that call.
 */
#include "battle/pooled_impact_tint_controller.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void PooledImpactTintController::ApplyTint(Color tint) { Unwritten("PooledImpactTintController::ApplyTint"); }
Color PooledImpactTintController::RetintColor(Color source, Color tint) {
  Unwritten("PooledImpactTintController::RetintColor");
}
StartColor PooledImpactTintController::Retint(const StartColor& source, Color tint) {
  Unwritten("PooledImpactTintController::Retint");
}
void PooledImpactTintController::CacheOriginalState() {
  Unwritten("PooledImpactTintController::CacheOriginalState");
}
