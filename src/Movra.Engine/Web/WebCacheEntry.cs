using System.Text.Json.Serialization;

namespace Movra.Engine.Web;

/// <summary>A stored reply. The first line of the file holds these values as JSON; the rest is the body.</summary>
internal sealed record WebCacheEntry(string? ETag, DateTimeOffset? LastModified, string Hash = "")
{
    [JsonIgnore]
    public byte[] Body { get; init; } = [];
}
