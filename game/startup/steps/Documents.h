#pragma once

// Pass the cached static documents to their managers, in a fixed order. If a document cannot be parsed or its manager
// rejects it, it is deleted from the cache, so that the next start-up downloads it again, and a std::runtime_error
// names it.
void ReadBaseDocuments();  // settings, maps, progression, texts
void ReadShopDocuments();  // the catalogue of items
void ReadBankDocuments();  // offers for real money
