using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Movra.Generators;

/// <summary>
/// Reads a class from its syntax alone. Resolving the names would make the compiler analyse all code twice.
/// </summary>
internal static class SyntaxReader
{
    public static TypePart Read(TypeDeclarationSyntax type)
    {
        var strings = new Dictionary<string, string>();
        foreach (var field in type.Members.OfType<FieldDeclarationSyntax>())
            foreach (var variable in field.Declaration.Variables)
                if (variable.Initializer?.Value is LiteralExpressionSyntax { Token.Value: string text })
                    strings[variable.Identifier.ValueText] = text;
        var methods = new List<Method>();
        foreach (var member in type.Members.Where(static member => member is not BaseTypeDeclarationSyntax))
            Read(member, methods);
        var baseType = type.BaseList?.Types.FirstOrDefault()?.Type;
        return new TypePart(
            type.Identifier.ValueText, baseType is null ? null : NameOf(baseType),
            type.Modifiers.Any(SyntaxKind.AbstractKeyword), methods, strings);
    }

    private static void Read(SyntaxNode code, List<Method> methods)
    {
        var (name, parameters, typeParameters, modifiers) = code switch
        {
            MethodDeclarationSyntax method =>
                (method.Identifier.ValueText, method.ParameterList, method.TypeParameterList, method.Modifiers),
            LocalFunctionStatementSyntax local =>
                (local.Identifier.ValueText, local.ParameterList, local.TypeParameterList, local.Modifiers),
            PropertyDeclarationSyntax property => (property.Identifier.ValueText, null, null, property.Modifiers),
            _ => ("", null, null, default),
        };
        var parameterList = parameters?.Parameters ?? default;
        string[] parameterNames = [.. parameterList.Select(static parameter => parameter.Identifier.ValueText)];
        var isVariadic = parameterList.LastOrDefault()?.Modifiers.Any(SyntaxKind.ParamsKeyword) == true;
        var calls = new List<Call>();
        var usedNames = new HashSet<string>();
        foreach (var node in code.DescendantNodes(node => node == code || node is not LocalFunctionStatementSyntax))
        {
            if (node is LocalFunctionStatementSyntax local)
                Read(local, methods);
            else if (node is SimpleNameSyntax usedName)
                usedNames.Add(usedName.Identifier.ValueText);
            else if (node is InvocationExpressionSyntax call && ReadCall(call, parameterNames) is { } read)
                calls.Add(read);
        }
        methods.Add(new Method
        {
            Name = name,
            Parameters = parameterNames,
            TypeParameter = typeParameters?.Parameters[0].Identifier.ValueText,
            OptionalCount = parameterList.Count(static parameter => parameter.Default is not null)
                + (isVariadic ? 1 : 0),
            IsVariadic = isVariadic,
            IsExtension = parameterList.FirstOrDefault()?.Modifiers.Any(SyntaxKind.ThisKeyword) == true,
            IsHelper = (name != "" && !modifiers.Any(static modifier =>
                modifier.Kind() is SyntaxKind.PublicKeyword or SyntaxKind.InternalKeyword or SyntaxKind.OverrideKeyword))
                || modifiers.Any(SyntaxKind.StaticKeyword),
            IsExpressionBodied = code is MethodDeclarationSyntax { ExpressionBody: not null },
            Calls = calls,
            UsedNames = usedNames,
        });
    }

    private static Call? ReadCall(InvocationExpressionSyntax call, string[] parameters)
    {
        var (target, name) = call.Expression switch
        {
            SimpleNameSyntax simpleName => (null, simpleName),
            MemberAccessExpressionSyntax access => (access.Expression, access.Name),
            MemberBindingExpressionSyntax binding => (binding, binding.Name),
            _ => ((ExpressionSyntax?)null, (SimpleNameSyntax?)null),
        };
        if (name is null)
            return null;
        var nextCall =
            call.Parent is MemberAccessExpressionSyntax { Name.Identifier.ValueText: "Need" or "NeedInChildren" } next
                ? next.Name
                : null;
        return new Call(
            name.Identifier.ValueText,
            target is null or ThisExpressionSyntax or BaseExpressionSyntax
                ? ""
                : (target as IdentifierNameSyntax)?.Identifier.ValueText,
            target is null ? SymbolicValue.Own : ScopeOf(target, parameters),
            TypeArgumentOf(name), TypeArgumentOf(nextCall),
            [.. call.ArgumentList.Arguments.Select(argument => ValuesOf(argument.Expression, parameters))]);
    }

    private static string? TypeArgumentOf(SimpleNameSyntax? name) =>
        name is GenericNameSyntax generic ? NameOf(generic.TypeArgumentList.Arguments[0]) : null;

    private static SymbolicValue ScopeOf(ExpressionSyntax target, string[] parameters) => target switch
    {
        ThisExpressionSyntax or BaseExpressionSyntax or IdentifierNameSyntax { Identifier.ValueText: "Object" } =>
            SymbolicValue.Own,
        IdentifierNameSyntax name when Array.IndexOf(parameters,
            name.Identifier.ValueText) is var index and >= 0 => new SymbolicValue(null, index),
        MemberAccessExpressionSyntax { Name.Identifier.ValueText: "Object" } owner => ScopeOf(owner.Expression,
            parameters),
        _ => SymbolicValue.Unknown,
    };

    private static SymbolicValue[] ValuesOf(ExpressionSyntax value, string[] parameters) => value switch
    {
        LiteralExpressionSyntax { Token.Value: string text } => [new SymbolicValue(text)],
        ConditionalExpressionSyntax choice => [.. ValuesOf(choice.WhenTrue, parameters),
            .. ValuesOf(choice.WhenFalse, parameters)],
        SwitchExpressionSyntax choice => [.. choice.Arms.SelectMany(arm => ValuesOf(arm.Expression, parameters))],
        MemberAccessExpressionSyntax { Expression: IdentifierNameSyntax type, Name.Identifier.ValueText: not "Object" } constant =>
            [new SymbolicValue($"${type.Identifier.ValueText}.{constant.Name.Identifier.ValueText}")],
        IdentifierNameSyntax { Identifier.ValueText: not "Object" } name when !parameters.Contains(
            name.Identifier.ValueText) =>
            [new SymbolicValue("$" + name.Identifier.ValueText)],
        _ => [ScopeOf(value, parameters)],
    };

    private static string NameOf(TypeSyntax type) => type switch
    {
        QualifiedNameSyntax qualified => qualified.Right.Identifier.ValueText,
        SimpleNameSyntax simple => simple.Identifier.ValueText,
        _ => type.ToString(),
    };
}
