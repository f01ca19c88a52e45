global using Movra.Rules;
