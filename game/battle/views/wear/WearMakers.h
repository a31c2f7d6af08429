#pragma once

#include <string>

class Wear;

// Skins, gloves, masks and backpacks that have no file in their asset group are made of the model of their name.

// Null where the catalogue has none.
const Wear* FindCatalogueWear(int itemID);

// Reads the model below "Models/Fighters/" in these gloves now, so that a spawn need not. It may be missing.
void PrepareFighterModel(const std::string& skin, const std::string& gloves);
