using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;

namespace Movra.Engine.Assets;

/// <summary>
/// Reads a material file. Each attribute that starts with an underscore sets a value of the shader. Names ending in Tex
/// are textures, names ending in Color are colours, and all others are numbers: <c>&lt;material shader="Lit"
/// queue="2100" _Color="8A5A24" _MainTex="texture/wood" _Fade="0.5"/></c>.
/// </summary>
internal static class MaterialReader
{
    public static Material Read(AssetFile file)
    {
        var root = TemplateXml.Read(file);
        var material = new Material((string?)root.Attribute("shader") ?? throw new InvalidDataException("no shader"));
        foreach (var attribute in root.Attributes())
            Set(material, attribute.Name.LocalName, attribute.Value, file.Store);
        return material;
    }

    private static void Set(Material material, string name, string text, AssetStore store)
    {
        if (name == "queue" && int.TryParse(text, out var queue))
            material.RenderQueue = queue;
        else if (name.EndsWith("Tex", StringComparison.Ordinal))
            material.Set(name,
                store.Load<Texture>(text) ?? throw new InvalidDataException($"there is no texture {text}"));
        else if (name.EndsWith("Color", StringComparison.Ordinal)
            && store.Templates.Theme.TryGetColor(text, out var color))
            material.Set(name, color);
        else if (name.StartsWith('_') && ValueReader.ParseNumbers(text) is { Length: > 0 and <= 4 } numbers)
            material.Set(name, new Vector4(
                numbers[0], numbers.ElementAtOrDefault(1), numbers.ElementAtOrDefault(2),
                numbers.ElementAtOrDefault(3)));
        else if (name != "shader")
            throw new InvalidDataException($"\"{text}\" is not a valid value for {name}");
    }
}
