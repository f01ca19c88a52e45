using System.Text;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Web;

namespace Movra.Engine.Tests.Assets;

public sealed class BundleRequestTests : AssetTest
{
    private const string First = "0123456789abcdef0123456789abcdef";
    private const string Second = "ffffffffffffffff0123456789abcdef";

    private readonly TestServer _server = new();

    private string Url => $"http://{_server.Address}/bundles/../hero.bundle";

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_version_is_fetched_once()
    {
        var zip = Archive.Zip(("texture/ada.png", new Pixels(5, 5).ToPng()));
        _server.Answer = _ => TestServer.Ok(Encoding.Latin1.GetString(zip));
        Assert.False(BundleRequest.IsCached(Url, First));
        foreach (var version in new[] { First, First, Second })
        {
            var request = Fetch(version);
            Assert.Equal(("", 5, 1f), (request.Error, request.Bundle!.Load<Texture>("ada")!.Width, request.Progress));
            request.Bundle.Unload();
        }
        Assert.True(BundleRequest.IsCached(Url, First));
        Assert.Equal(2, _server.Requests.Count);
    }

    [Fact]
    public void What_is_no_bundle_is_an_error_and_not_kept()
    {
        _server.Answer = _ => TestServer.Ok("<html>please log in</html>");
        Assert.Contains("is no bundle", Fetch(First).Error);
        Assert.False(BundleRequest.IsCached(Url, First));

        _server.Answer = _ => "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
        var missing = Fetch(First);
        Assert.Equal(("Not Found", null), (missing.Error, missing.Bundle));
    }

    [Fact]
    public void Another_versions_file_is_not_kept_as_this_one()
    {
        var zip = Archive.Zip(("texture/ada.png", new Pixels(5, 5).ToPng()));
        _server.Answer = _ => TestServer.Ok(Encoding.Latin1.GetString(zip));
        foreach (var (size, isKept) in new[] { (zip.Length + 1, false), (zip.Length, true) })
        {
            Fetch(First, size).Bundle!.Unload();
            Assert.Equal(isKept, BundleRequest.IsCached(Url, First));
        }
    }

    private BundleRequest Fetch(string version, int size = 0)
    {
        var request = new BundleRequest(Url, version, size);
        Finish(request);
        return request;
    }
}
