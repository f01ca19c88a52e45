using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Movra.Packer;

/// <summary>The options for reading and writing JSON.</summary>
public static class JsonOptions
{
    public static readonly JsonSerializerOptions Compact = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    /// <summary>
    /// Treats an unknown member as an error, because it is probably misspelt. Used for files that people write.
    /// </summary>
    public static readonly JsonSerializerOptions Strict = new(
        Compact) { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow };

    /// <summary>Allows comments and trailing commas. Used for files that people write.</summary>
    public static readonly JsonDocumentOptions Relaxed = new() { CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true };
}
