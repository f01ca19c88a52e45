namespace Movra.Game;

/// <summary>A single die.</summary>
public class RollSoloDice : BaseRollDice
{
    public void SetDiceInitNum() => ShowAtRest(1);

    public void Roll(int face, Action cb) => Throw(0, face, cb);

    protected override void OnAwake() => AddDie(Object);
}
