#pragma once
// Reads the binary form of config tables: the number of rows, then their cells back to back. Texts are views into the
// bytes. Throws BytesError.

#include "config/Cells.h"
#include "engine/io/Bytes.h"

size_t ReadRowCount(ByteReader& in, std::span<const Column> columns);
void ReadRow(ByteReader& in, std::span<const Column> columns, void* row);
