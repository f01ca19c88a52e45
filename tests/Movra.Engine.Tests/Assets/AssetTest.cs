using Movra.Engine.Assets;

namespace Movra.Engine.Tests.Assets;

/// <summary>Base of tests that bring their own asset files.</summary>
public abstract class AssetTest : HostTest
{
    protected AssetTest() => Store.Mount(Content);

    protected MemorySource Content { get; } = new();

    protected static AssetStore Store => AssetStore.Current;
}
