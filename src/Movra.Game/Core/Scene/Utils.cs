/*
 * Tests a sequence for null or emptiness, without reading past its first element.
 */
namespace Movra.Game;

public static class Utils
{
    public static bool IsNullOrEmpty<T>(IEnumerable<T>? sequence) => sequence is null || !sequence.Any();
}
