namespace Movra.Game;

/// <summary>Makes a unit grow or shrink, more slowly as it approaches the new size.</summary>
public sealed class XModifierScale(ModifierController ctrl, float target, float speed, string? uid)
    : XModifier("scale", ctrl)
{
    public string uid { get; } = string.IsNullOrEmpty(uid) ? BattleLocalUIDGenerator.NextUID() : uid;

    public override void Update()
    {
        var size = float.Lerp(targetObject.Transform.LocalScale.X, target,
            Math.Clamp(BattleTimeMgr.instance.deltaTime * speed, 0, 1));
        targetObject.SetScale(size);
        if (Math.Abs(size - target) < 0.001f)
            state = STATE.DONE;
    }
}
