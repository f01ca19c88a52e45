namespace Movra.Engine.Web;

/// <summary>How the fields of a request are encoded.</summary>
public enum WebBodyEncoding
{
    /// <summary>
    /// As a URL-encoded form, or as a multipart form when a field holds bytes or more than 256 characters.
    /// </summary>
    Automatic,
    UrlEncoded,
    Multipart,

    /// <summary>As a JSON object whose values are all strings.</summary>
    Json,
}
