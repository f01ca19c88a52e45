/*
 * Looks up pair kerning directly in the bytes of the table, without unpacking it first.
 * FindLookups collects the indices of the kerning lookups, which the caller passes to Find for
 * each pair of glyphs. Find walks the subtables of those lookups and leaves each pair subtable to
 * TryFind, which locates the left glyph through CoverageOf and then the pair by binary search or
 * by glyph classes. Offsets in the table count from the start of the structure that holds them,
 * which is why the code keeps slicing spans. An offset beyond the data throws.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace Movra.Engine.Assets;

/// <summary>Reads the kerning of glyph pairs from an OpenType font's "GPOS" table.</summary>
internal static class KerningTable
{
    private const int PairAdjustment = 2;
    private const int Extension = 9;
    private const int HasAdvance = 4;

    /// <summary>Returns the indices of the lookups that belong to the feature "kern".</summary>
    public static int[] FindLookups(ReadOnlySpan<byte> table)
    {
        var features = table[U16(table, 6)..];
        // Several "kern" features may name the same lookup. The set keeps it once, so that Find
        // doesn't add its advance twice, and returns the indices in ascending order.
        var lookups = new SortedSet<int>();
        for (var i = 0; i < U16(features, 0); i++)
        {
            var record = features[(2 + i * 6)..];
            if (!record[..4].SequenceEqual("kern"u8))
                continue;
            var feature = features[U16(record, 4)..];
            for (var j = 0; j < U16(feature, 2); j++)
                lookups.Add(U16(feature, 4 + j * 2));
        }
        return [.. lookups];
    }

    /// <summary>
    /// Returns the change of the left glyph's advance width if the right glyph follows it, in font units.
    /// </summary>
    public static int Find(ReadOnlySpan<byte> table, ReadOnlySpan<int> lookups, int left, int right)
    {
        var lookupList = table[U16(table, 8)..];
        var sum = 0;
        foreach (var index in lookups)
        {
            var lookup = lookupList[U16(lookupList, 2 + index * 2)..];
            for (var i = 0; i < U16(lookup, 4); i++)
            {
                var subtable = lookup[U16(lookup, 6 + i * 2)..];
                var kind = U16(lookup, 0);
                if (kind == Extension)
                {
                    // An extension subtable only wraps another one: it gives the real kind and a
                    // 32-bit offset, counted from its own start.
                    kind = U16(subtable, 2);
                    subtable = subtable[BinaryPrimitives.ReadInt32BigEndian(subtable[4..])..];
                }
                if (kind != PairAdjustment || !TryFind(subtable, left, right, out var advance))
                    continue;
                // The first subtable that handles the pair ends the lookup, even if its advance is
                // 0. The results of different lookups add up.
                sum += advance;
                break;
            }
        }
        return sum;
    }

    private static bool TryFind(ReadOnlySpan<byte> pairs, int left, int right, out int advance)
    {
        advance = 0;
        var coverageIndex = CoverageOf(pairs[U16(pairs, 2)..], left);
        if (coverageIndex < 0)
            return false;
        var (format, otherFormat) = (U16(pairs, 4), U16(pairs, 6));
        // Each bit set in a format stands for one two-byte field, so formats 4 and 0 give records
        // of 2 bytes, and formats 5 and 1 records of 6.
        var size = 2 * (BitOperations.PopCount((uint)format) + BitOperations.PopCount((uint)otherFormat));
        ReadOnlySpan<byte> values;
        if (U16(pairs, 0) == 1)
        {
            // Format 1 has a set of pairs for each covered left glyph. A record is the right
            // glyph's index followed by the values, hence size + 2.
            var set = pairs[U16(pairs, 10 + coverageIndex * 2)..];
            var pairIndex = Search(set[2..], U16(set, 0), size + 2, right);
            if (pairIndex < 0)
                return false;
            // Skips the set's count, the records before this one and the record's glyph index.
            values = set[(2 + pairIndex * (size + 2) + 2)..];
        }
        else
        {
            // The other format stores a matrix with a row per left class and a column per right
            // class. With 10 right classes, classes 2 and 3 lead to record 2 * 10 + 3 = 23. Glyphs
            // in no class use class 0, so a covered left glyph gets a record with any right glyph.
            var row = ClassOf(pairs[U16(pairs, 8)..], left) * U16(pairs, 14) + ClassOf(pairs[U16(pairs, 10)..], right);
            values = pairs[(16 + row * size)..];
        }
        // The fields for lower bits come before the advance. In format 5 one lower bit is set, so
        // the advance is at byte 2. The cast restores the sign, as kerning is often negative.
        if ((format & HasAdvance) != 0)
            advance = (short)U16(values, 2 * BitOperations.PopCount((uint)format & (HasAdvance - 1)));
        return true;
    }

    private static int CoverageOf(ReadOnlySpan<byte> coverage, int glyph)
    {
        var count = U16(coverage, 2);
        if (U16(coverage, 0) == 1)
            return Search(coverage[4..], count, 2, glyph);
        var range = SearchRange(coverage[4..], count, glyph);
        // A range stores the coverage index of its first glyph: if glyphs 40 to 49 begin at index
        // 12, glyph 43 has index 15.
        return range < 0 ? -1 : U16(coverage, 4 + range * 6 + 4) + glyph - U16(coverage, 4 + range * 6);
    }

    private static int ClassOf(ReadOnlySpan<byte> classes, int glyph)
    {
        if (U16(classes, 0) == 1)
        {
            var index = glyph - U16(classes, 2);
            return index >= 0 && index < U16(classes, 4) ? U16(classes, 6 + index * 2) : 0;
        }
        var range = SearchRange(classes[4..], U16(classes, 2), glyph);
        return range < 0 ? 0 : U16(classes, 4 + range * 6 + 4);
    }

    /// <summary>Returns the index of the record that begins with a value, or -1.</summary>
    private static int Search(ReadOnlySpan<byte> records, int count, int size, int value)
    {
        // The binary search relies on records sorted by their first value in ascending order.
        var low = 0;
        var high = count - 1;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var found = U16(records, middle * size);
            if (found == value)
                return middle;
            if (found < value)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return -1;
    }

    private static int SearchRange(ReadOnlySpan<byte> ranges, int count, int glyph)
    {
        var low = 0;
        var high = count - 1;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            // Both ends of a range belong to it. Each range takes 6 bytes: first glyph, last glyph
            // and a value that the caller reads.
            if (glyph < U16(ranges, middle * 6))
                high = middle - 1;
            else if (glyph > U16(ranges, middle * 6 + 2))
                low = middle + 1;
            else
                return middle;
        }
        return -1;
    }

    private static int U16(ReadOnlySpan<byte> bytes, int offset) =>
        BinaryPrimitives.ReadUInt16BigEndian(bytes[offset..]);
}
