/*
 * Declares the one function that registers the trait classes.
 */
#pragma once

void RegisterTraitClasses();
