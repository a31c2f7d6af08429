#pragma once

// Hand the cached static documents to their managers, in a fixed order. The first one that cannot be read, or that its
// manager refuses, is dropped from the cache, so that the next start-up fetches it anew; std::runtime_error names it.
void HandOutBaseDocuments();  // settings, maps, progress, texts
void HandOutShopDocuments();  // the catalogue of items
void HandOutBankDocuments();  // what costs real money
