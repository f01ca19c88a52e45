using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What stands on a place. Changes count once they are handed to <see cref="Cells.Put"/>.</summary>
/// <param name="Data">
/// "type" and "lv" of something wild, "id" of a wonder, and whatever the rules of its kind need.
/// </param>
/// <param name="Owner">The lord whose castle or army stands there; 0 for none.</param>
/// <param name="Alliance">Whose fort, flag, mine or wonder it is; 0 for nobody's.</param>
internal sealed record Cell(Place Place, CellKind Kind, JsonObject Data, long Owner = 0, long Alliance = 0);
