using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The fields of a request: those of the form, then those of the address.</summary>
internal sealed class ActionForm(IFormCollection form, IQueryCollection query)
{
    public string Text(string name) =>
        form.TryGetValue(name, out var value) || query.TryGetValue(name, out value) ? value.ToString() : "";

    public int Number(string name) => int.TryParse(Text(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>A nested tree travels as its JSON text.</summary>
    public JsonNode? Tree(string name)
    {
        try
        {
            return JsonNode.Parse(Text(name));
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public IFormFile? File(string name) => form.Files[name];
}
