using Movra.Engine.Assets;

namespace Movra.Engine.Tests.Assets;

/// <summary>Base class of tests that supply their own asset files.</summary>
public abstract class AssetTest : HostTest
{
    protected AssetTest() => Store.Mount(Content);

    protected MemorySource Content { get; } = new();

    protected static AssetStore Store => AssetStore.Current;
}
