using Movra.Engine.Assets;

namespace Movra.Engine.Templates;

/// <summary>Another template. It is read at its first use, because templates may name each other in a circle.</summary>
internal sealed class TemplateAssetValue(AssetStore store, string path) : TemplateValue
{
    public override object? Make(in TemplateInstance instance) => store.Load<Template>(path);
}
