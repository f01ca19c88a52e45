namespace Movra.Game;

/// <summary>The chapters and levels of the campaign.</summary>
public class MainlineController : XActorBehaviour
{
    /// <summary>Takes the place of the waves' own factors unless it is empty.</summary>
    public JsonTree levelDebugWaveFactor { get; } = new();

    /// <summary>Whether the player has won a level of the campaign.</summary>
    public bool IsPassLevel(string level) =>
        int.TryParse(level, out var number) && number <= Object.GetPropController()!.GetInt("highAttack.pass");

    /// <summary>The first chapter with a level that is still to win, as "id" and "chapter"; null when there is none.</summary>
    public JsonTree? GetLatestChapter() => null;

    public bool isFirstLogin() => Object.GetPropController()!.GetInt("isFirstLogin") == 1;
}
