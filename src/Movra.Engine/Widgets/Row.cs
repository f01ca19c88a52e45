using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>Children side by side, from left to right, in the middle of its height.</summary>
[TemplateKind("row")]
public sealed class Row() : StackLayout(StackAlign.Center)
{
    private protected override bool IsRow => true;
}
