#pragma once

class ObjPools;

// The templates that projectile styles name in `projectilePrefab` and `impactPrefab`.
void AddSkillEffectPools(ObjPools& pools);
