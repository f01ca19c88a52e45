using System.Text.Json.Serialization;

namespace Movra.Engine.Web;

/// <summary>A stored response: its first line in the file, and the body that follows.</summary>
internal sealed record WebCacheEntry(string? ETag, DateTimeOffset? LastModified, string Hash = "")
{
    [JsonIgnore]
    public byte[] Body { get; init; } = [];
}
