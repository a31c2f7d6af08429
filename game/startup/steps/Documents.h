#pragma once

// Pass the cached static documents to their managers, in a fixed order. If a document cannot be parsed, or if its
// manager rejects it, it is deleted from the cache, so that the next start-up downloads it again. Then a
// std::runtime_error with the name of the document is thrown.
void ReadBaseDocuments();  // settings, maps, progression, texts
void ReadShopDocuments();  // the catalogue of items
void ReadBankDocuments();  // offers for real money
