namespace Movra.Game;

/// <summary>Two dice, which are thrown one after the other.</summary>
public class RollDice : BaseRollDice
{
    public void SetDiceInitNum(int num1, int num2) => ShowAtRest(num1, num2);

    /// <param name="cb">Called when the die has landed, with 1 for the first die and 2 for the second.</param>
    public void Roll(int face, bool isFirst, Action<int> cb) =>
        Throw(isFirst ? 0 : 1, face, () => cb(isFirst ? 1 : 2));

    protected override void OnAwake()
    {
        AddDie(Object.Need("Dice1"));
        AddDie(Object.Need("Dice2"));
    }
}
