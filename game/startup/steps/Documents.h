#pragma once

// Pass the cached static documents to their managers, in a fixed order. If a document cannot be parsed or its manager
// rejects it, it is deleted from the cache, so that the next start-up downloads it again, and a std::runtime_error
// names it.
void HandOutBaseDocuments();  // settings, maps, progression, texts
void HandOutShopDocuments();  // the catalogue of items
void HandOutBankDocuments();  // offers for real money
