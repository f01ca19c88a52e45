namespace Movra.Server;

/// <summary>The bonds between heroes.</summary>
internal sealed class FettersAction : GameAction
{
    public void open() => new Bonds(Player).Open(Form.Id("fettersID"), Form.Int("level"));
}
